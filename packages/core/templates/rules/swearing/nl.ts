export default `
afberen, aflebberen, afrukken, afwerkplaats, afzeiken, aso, bagger schijten, bedonderen, befborstel, beffen,
belazeren, besodemieterd zijn, besodemieteren, boerelul, boerenpummel, bokkelul, botergeil, broekhoesten,
brugpieper, buiten de pot piesen, da's kloten van de bok, de hoer spelen, de pijp uitgaan, del, dombo,
draaikont, driehoog achter wonen, drol, drooggeiler, droogkloot, een halve man en een paardekop, een nummertje
maken, een wip maken, engerd, flamoes, flikken, flikker, gadverdamme, galbak, gedoogzone, geilneef,
gesodemieter, godverdomme, graftak, gratenkut, greppeldel, hoempert, hoer, hoerenbuurt, hoerenloper, hoerig,
hufter, huisdealer, kanen, kettingzeug, klaarkomen, klerebeer, klojo, klooien, klootjesvolk, klootoog, klootzak,
kloten, kont, kontneuken, krentekakker, kut, kuttelikkertje, kwakkie, liefdesgrot, lul, lul-de-behanger,
lulhannes, lummel, mafketel, matennaaier, mof, neuken, neukstier, oetlul, op z'n hondjes, op z'n sodemieter
geven, opgeilen, opkankeren, oprotten, opsodemieteren, opzouten, ouwe rukker, ouwehoer, ouwehoeren, paardelul,
penoze, piesen, pijpbekkieg, pik, pleurislaaier, poep, poepen, portiekslet, potverdorie, publiciteitsgeil, reet,
reet trappen, reetridder, remsporen, reutelen, rothoer, rotzak, rukhond, rukken, schijt, schijten, schoft,
schuinsmarcheerder, shit, slempen, slet, sletterig, slik mijn zaad, snol, standje-69, stoephoer, stootje,
stront, sufferd, tapijtnek, teef, temeier, teringlijer, tongzoeng, triootjeg, trottoir prostituée, trottoirteef,
vergallen, verkloten, verneuken, viespeuk, vingeren, vleesroos, voor jan lul, voor jan-met-de-korte-achternaam,
welzijnsmafia, wijf, wippen, wuftje, zakkenwasser, zeiken, zeiker, zuiplap`
