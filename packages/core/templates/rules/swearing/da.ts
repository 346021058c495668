export default `
anus, bøsserøv, cock, fisse, fissehår, fuck, hestepik, kussekryller, lort, luder, pik, pikhår, pikslugeri,
piksutteri, pis, røv, røvhul, røvskæg, røvspræke, shit`
