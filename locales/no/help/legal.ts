export default {
  'ownCompany.title': 'Legg inn selskapet ditt',
  'ownCompany.answer':
    '1. Åpne **Drift › Selskap**\n2. Skriv inn opplysningene, slå opp selskapet i det offentlige registeret, eller slipp firmaattesten\n3. Se over forslagene og trykk på **Lagre endringer**\n\nMed flere selskaper velger du ett øverst på siden: det som vises, følger med.',
  'ownCompany.open': 'Selskap',
  'equity.title': 'Hold oversikt over hvem som eier selskapet',
  'equity.answer':
    '1. Åpne **Drift › Eierskap** og velg **Legg til aksjeklasse**\n2. Velg **Utsted aksjer** og si hvem som fikk hvor mange\n3. Registrer senere endringer under **Aksjebok**: hvem som eier hvor mye, følger av seg selv\n\nEn linje i aksjeboken blir stående. Velg **Ta tilbake** i menyen for å rette den.',
  'equity.open': 'Eierskap',
  'equityGrant.title': 'Gi noen opsjoner som tjenes opp',
  'equityGrant.answer':
    '1. Åpne **Drift › Eierskap › Klasser** og sett av aksjer med **Legg til pott**\n2. Velg **Ny tildeling** under **Tildelinger**, og si til hvem, hvor mange og over hvor mange måneder\n3. Se på dagene nedenfor, og trykk på **Tildel**\n\nEieren får avtalen på e-post og signerer den der. Siden til tildelingen viser hvor langt den er kommet. Der kan du også sette tildelingen på pause, registrere innløsning og avslutte den når noen slutter.',
  'equityGrant.open': 'Tildelinger',
}
