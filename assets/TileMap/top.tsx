<?xml version="1.0" encoding="UTF-8"?>
<tileset name="top" tilewidth="90" tileheight="90" tilecount="23" columns="8">
 <image source="top.png" width="720" height="270"/>
 <tile id="0"><properties><property name="type" value="top_00_00"/></properties></tile>
 <tile id="1"><properties><property name="type" value="top_01_01"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="2"><properties><property name="type" value="top_01_02"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="3"><properties><property name="type" value="top_01_03"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="4"><properties><property name="type" value="top_01_04"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="5"><properties><property name="type" value="top_01_05"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="6"><properties><property name="type" value="top_02_01"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="7"><properties><property name="type" value="top_02_02"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="8"><properties><property name="type" value="top_02_03"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="9"><properties><property name="type" value="top_02_04"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="10"><properties><property name="type" value="top_02_05"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="11"><properties><property name="type" value="top_03_01"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="12"><properties><property name="type" value="top_04_01"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="13"><properties><property name="type" value="top_05_01"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="14"><properties><property name="type" value="top_05_02"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="15"><properties><property name="type" value="top_05_03"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="16"><properties><property name="type" value="top_05_04"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="17"><properties><property name="type" value="top_05_05"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="18"><properties><property name="type" value="top_05_06"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="19"><properties><property name="type" value="top_06_01"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="20"><properties><property name="type" value="top_06_02"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="21"><properties><property name="type" value="top_06_03"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
 <tile id="22"><properties><property name="type" value="top_06_04"/><property name="canCover" type="bool" value="true"/><property name="crashCollision" type="bool" value="true"/><property name="crashEffect" type="bool" value="true"/></properties></tile>
</tileset>
