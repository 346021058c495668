export default {
  'invoice.title': 'Skriv en faktura',
  'invoice.answer':
    '1. Trykk på **+** i topplinjen og velg **Faktura**\n2. Velg kunden, og skriv opp hva de har kjøpt: summene følger med mens du skriver\n3. Trykk på **Lagre utkast**. Da får fakturaen sitt nummer\n\nEt utkast kan endres og slettes på sin egen side. **Kunder › Fakturaer** viser hva som gjenstår å betale, og hva som er forsinket.',
  'invoice.open': 'Ny faktura',
}
