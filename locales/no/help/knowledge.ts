export default {
  'businessProfile.title': 'Lær KI-en bedriften å kjenne',
  'businessProfile.answer': `1. Åpne **Kunnskap › Bedriftsprofil** og trykk på **Fullfør oppsettet med KI**
2. La den lese nettstedet deres, eller gå videre uten, og svar på spørsmålene
3. Trykk på **Lær opp KI-en**

Hver opplysning kan rettes på siden senere. **Skriv dokumentene** lager en håndbok, en personvernerklæring eller vilkår av de samme opplysningene, som utkast i wikien.`,
  'businessProfile.open': 'Åpne bedriftsprofilen',
  'askCompany.title': 'Spør om det bedriften vet',
  'askCompany.answer': `Åpne **Kunnskap › Spør KI** og spør med dine egne ord. Svaret kommer fra dokumentene og wikisidene du kan åpne, og tallene fører til avsnittene.

- Du kan jobbe videre mens det skrives. Du får beskjed når det er klart
- Trykk på blyanten ved siden av det siste spørsmålet for å spørre annerledes
- Samtalene dine står på siden. Ingen andre ser dem`,
  'askCompany.open': 'Åpne Spør KI',
  'fillKnowledge.title': 'Hent inn et nettsted, en disk eller en annen wiki',
  'fillKnowledge.answer': `Åpne **Kunnskap › Kunnskap**, trykk på **Importer** og velg hvor tingene ligger nå.

- Nettsteder, Confluence og Notion blir til sider i wikien. **Oppdater** på en side eller mappen henter det som er nytt der
- Filer fra disker og fra Filer blir til dokumenter i den åpne mappen
- Sider fra Confluence og Notion er bare for teamet. Kunder får ikke vite om dem med mindre du bestemmer det`,
  'fillKnowledge.open': 'Åpne Kunnskap',
}
