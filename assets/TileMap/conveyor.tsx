<?xml version="1.0" encoding="UTF-8"?>
<tileset name="conveyor" tilewidth="90" tileheight="90" tilecount="19" columns="6">
 <image source="conveyor.png" width="540" height="360"/>
 <tile id="0"><properties><property name="type" value="conveyor_01_01"/></properties></tile>
 <tile id="1"><properties><property name="type" value="conveyor_01_02"/></properties></tile>
 <tile id="2"><properties><property name="type" value="conveyor_02_01"/><property name="offsetIn" value="0,1"/><property name="offsetOut" value="0,1"/></properties></tile>
 <tile id="3"><properties><property name="type" value="conveyor_02_02"/><property name="offsetIn" value="1,0"/><property name="offsetOut" value="1,0"/></properties></tile>
 <tile id="4"><properties><property name="type" value="conveyor_02_03"/><property name="offsetIn" value="0,-1"/><property name="offsetOut" value="0,-1"/></properties></tile>
 <tile id="5"><properties><property name="type" value="conveyor_02_04"/><property name="offsetIn" value="-1,0"/><property name="offsetOut" value="-1,0"/></properties></tile>
 <tile id="6"><properties><property name="type" value="conveyor_03_01"/><property name="offsetIn" value="0,1"/><property name="offsetOut" value="1,0"/></properties></tile>
 <tile id="7"><properties><property name="type" value="conveyor_03_02"/><property name="offsetIn" value="1,0"/><property name="offsetOut" value="0,-1"/></properties></tile>
 <tile id="8"><properties><property name="type" value="conveyor_03_03"/><property name="offsetIn" value="0,-1"/><property name="offsetOut" value="-1,0"/></properties></tile>
 <tile id="9"><properties><property name="type" value="conveyor_03_04"/><property name="offsetIn" value="-1,0"/><property name="offsetOut" value="0,1"/></properties></tile>
 <tile id="10"><properties><property name="type" value="conveyor_03_05"/><property name="offsetIn" value="0,1"/><property name="offsetOut" value="-1,0"/></properties></tile>
 <tile id="11"><properties><property name="type" value="conveyor_03_06"/><property name="offsetIn" value="1,0"/><property name="offsetOut" value="0,1"/></properties></tile>
 <tile id="12"><properties><property name="type" value="conveyor_03_07"/><property name="offsetIn" value="0,-1"/><property name="offsetOut" value="1,0"/></properties></tile>
 <tile id="13"><properties><property name="type" value="conveyor_03_08"/><property name="offsetIn" value="-1,0"/><property name="offsetOut" value="0,-1"/></properties></tile>
 <tile id="14"><properties><property name="type" value="conveyor_05_01"/></properties></tile>
 <tile id="15"><properties><property name="type" value="conveyor_05_02"/></properties></tile>
 <tile id="16"><properties><property name="type" value="conveyor_06_01"/></properties></tile>
 <tile id="17"><properties><property name="type" value="conveyor_06_02"/></properties></tile>
 <tile id="18"><properties><property name="type" value="conveyor_06_03"/></properties></tile>
</tileset>
