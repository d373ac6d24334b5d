<?xml version="1.0" encoding="UTF-8"?>
<tileset name="mark" tilewidth="90" tileheight="90" tilecount="5" columns="5">
 <image source="mark.png" width="450" height="90"/>
 <tile id="0"><properties><property name="type" value="mark_01_01"/></properties></tile>
 <tile id="1"><properties><property name="type" value="mark_01_02"/></properties></tile>
 <tile id="2"><properties><property name="type" value="mark_02_01"/></properties></tile>
 <tile id="3"><properties><property name="type" value="mark_03_01"/></properties></tile>
 <tile id="4"><properties><property name="type" value="mark_03_02"/></properties></tile>
</tileset>
