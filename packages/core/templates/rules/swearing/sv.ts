export default `
arsle, brutta, discofitta, dra åt helvete, fan, fitta, fittig, för helvete, helvete, jävlar, knulla, kuk,
kuksås, kötthuvud, köttnacke, moona, moonade, moonar, moonat, mutta, neger, nigger, olla, pippa, pitt, prutt,
pök, runka, röv, rövhål, rövknulla, satan, skit ner dig, skita, skäggbiff, snedfitta, snefitta, subba, tusan`
