<?xml version="1.0" encoding="UTF-8"?>
<tileset name="surfacecollect" tilewidth="90" tileheight="90" tilecount="4" columns="4">
 <image source="surfacecollect.png" width="360" height="90"/>
 <tile id="0"><properties><property name="type" value="surfacecollect_01_01"/></properties></tile>
 <tile id="1"><properties><property name="type" value="surfacecollect_02_01"/></properties></tile>
 <tile id="2"><properties><property name="type" value="surfacecollect_02_02"/></properties></tile>
 <tile id="3"><properties><property name="type" value="surfacecollect_02_03"/></properties></tile>
</tileset>
