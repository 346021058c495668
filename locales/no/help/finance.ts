export default {
  'invoice.title': 'Skriv en faktura',
  'invoice.answer':
    '1. Trykk på **+** i topplinjen og velg **Faktura**\n2. Velg kunden, og skriv opp hva de har kjøpt: summene følger med mens du skriver\n3. Trykk på **Lagre utkast**. Da får fakturaen sitt nummer\n\nEt utkast kan endres og slettes på sin egen side. **Kunder › Fakturaer** viser hva som gjenstår å betale, og hva som er forsinket.',
  'invoice.open': 'Ny faktura',
  'ledger.title': 'Før regnskapet',
  'ledger.answer':
    '1. Åpne **Drift › Hovedbok**. Første gang velger du regionen og får kontoene som er vanlige der\n2. Trykk på **Nytt bilag**, velg kontoer, og skriv inn debet og kredit til begge er like\n3. Trykk på **Bokfør bilag**\n\nDet som er bokført, blir stående. **Korriger** på siden til et bilag tilbakefører det og lar deg skrive det på nytt. **Åpningsbalanse** tar med saldoene fra det forrige regnskapet, og **Rapporter** viser om alt går opp.',
  'ledger.open': 'Hovedbok',
}
