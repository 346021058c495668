export default {
  'askCompany.title': 'Spør om det bedriften vet',
  'askCompany.answer': `Åpne **Kunnskap › Spør KI** og spør med dine egne ord. Svaret kommer fra dokumentene og wikisidene du kan åpne, og tallene fører til avsnittene.

- Du kan jobbe videre mens det skrives. Du får beskjed når det er klart
- Trykk på blyanten ved siden av det siste spørsmålet for å spørre annerledes
- Samtalene dine står på siden. Ingen andre ser dem`,
  'askCompany.open': 'Åpne Spør KI',
}
