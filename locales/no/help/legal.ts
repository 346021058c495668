export default {
  'ownCompany.title': 'Legg inn selskapet ditt',
  'ownCompany.answer':
    '1. Åpne **Drift › Selskap**\n2. Skriv inn opplysningene, slå opp selskapet i det offentlige registeret, eller slipp firmaattesten\n3. Se over forslagene og trykk på **Lagre endringer**\n\nMed flere selskaper velger du ett øverst på siden: det som vises, følger med.',
  'ownCompany.open': 'Selskap',
}
