export default `
dritt, drittsekk, faen, faen i helvete, fanken, fitte, fittetryne, forbanna, forbannet, forjævlig, fy faen,
føkk, føkka, føkkings, helvete, helvetet, hestkuk, hore, jævla, jævlig, kuk, kukene, kuker, kukskalle,
morraknuller, morrapuler, nigger, pakkis, pikk, pokker, ræva, ræven, satan, sotrør, ståpikk, ståpikkene,
ståpikker, svartheiteste`
