<?xml version="1.0" encoding="UTF-8"?>
<tileset name="surface" tilewidth="90" tileheight="90" tilecount="39" columns="8">
 <image source="surface.png" width="720" height="450"/>
 <tile id="0"><properties><property name="type" value="surface_01_01"/></properties></tile>
 <tile id="1"><properties><property name="type" value="surface_01_02"/></properties></tile>
 <tile id="2"><properties><property name="type" value="surface_01_03"/></properties></tile>
 <tile id="3"><properties><property name="type" value="surface_01_04"/></properties></tile>
 <tile id="4"><properties><property name="type" value="surface_01_05"/></properties></tile>
 <tile id="5"><properties><property name="type" value="surface_01_06"/></properties></tile>
 <tile id="6"><properties><property name="type" value="surface_02_01"/></properties></tile>
 <tile id="7"><properties><property name="type" value="surface_02_02"/></properties></tile>
 <tile id="8"><properties><property name="type" value="surface_02_03"/></properties></tile>
 <tile id="9"><properties><property name="type" value="surface_02_04"/></properties></tile>
 <tile id="10"><properties><property name="type" value="surface_02_05"/></properties></tile>
 <tile id="11"><properties><property name="type" value="surface_02_06"/></properties></tile>
 <tile id="12"><properties><property name="type" value="surface_03_01"/></properties></tile>
 <tile id="13"><properties><property name="type" value="surface_03_02"/></properties></tile>
 <tile id="14"><properties><property name="type" value="surface_03_03"/></properties></tile>
 <tile id="15"><properties><property name="type" value="surface_03_04"/></properties></tile>
 <tile id="16"><properties><property name="type" value="surface_03_05"/></properties></tile>
 <tile id="17"><properties><property name="type" value="surface_03_06"/></properties></tile>
 <tile id="18"><properties><property name="type" value="surface_04_01"/></properties></tile>
 <tile id="19"><properties><property name="type" value="surface_05_01"/></properties></tile>
 <tile id="20"><properties><property name="type" value="surface_05_02"/></properties></tile>
 <tile id="21"><properties><property name="type" value="surface_05_03"/></properties></tile>
 <tile id="22"><properties><property name="type" value="surface_05_04"/></properties></tile>
 <tile id="23"><properties><property name="type" value="surface_05_05"/></properties></tile>
 <tile id="24"><properties><property name="type" value="surface_05_06"/></properties></tile>
 <tile id="25"><properties><property name="type" value="surface_06_01"/><property name="direction1" value="1,0"/></properties></tile>
 <tile id="26"><properties><property name="type" value="surface_06_01"/><property name="direction1" value="0,-1"/></properties></tile>
 <tile id="27"><properties><property name="type" value="surface_06_01"/><property name="direction1" value="-1,0"/></properties></tile>
 <tile id="28"><properties><property name="type" value="surface_06_01"/><property name="direction1" value="0,1"/></properties></tile>
 <tile id="29"><properties><property name="type" value="surface_06_02"/><property name="direction1" value="1,0"/></properties></tile>
 <tile id="30"><properties><property name="type" value="surface_06_02"/><property name="direction1" value="0,-1"/></properties></tile>
 <tile id="31"><properties><property name="type" value="surface_06_02"/><property name="direction1" value="-1,0"/></properties></tile>
 <tile id="32"><properties><property name="type" value="surface_06_02"/><property name="direction1" value="0,1"/></properties></tile>
 <tile id="33"><properties><property name="type" value="surface_06_03"/><property name="direction1" value="-1,0"/><property name="direction2" value="1,0"/></properties></tile>
 <tile id="34"><properties><property name="type" value="surface_06_04"/><property name="direction1" value="0,1"/><property name="direction2" value="0,-1"/></properties></tile>
 <tile id="35"><properties><property name="type" value="surface_06_05"/><property name="direction1" value="0,1"/><property name="direction2" value="1,0"/></properties></tile>
 <tile id="36"><properties><property name="type" value="surface_06_06"/><property name="direction1" value="1,0"/><property name="direction2" value="0,-1"/></properties></tile>
 <tile id="37"><properties><property name="type" value="surface_06_07"/><property name="direction1" value="0,-1"/><property name="direction2" value="-1,0"/></properties></tile>
 <tile id="38"><properties><property name="type" value="surface_06_08"/><property name="direction1" value="-1,0"/><property name="direction2" value="0,1"/></properties></tile>
</tileset>
