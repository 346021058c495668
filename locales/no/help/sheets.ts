export default {
  'sheet.title': 'Regn i et regneark',
  'sheet.answer':
    'Åpne **Skap** og velg **Regneark**. En formel begynner med **=**: Skriv `=su`, velg **SUM** i listen, og dra over cellene som skal legges sammen.\n\nDra i firkanten i hjørnet av en celle for å fylle formelen nedover. Det som har en **$** foran seg, blir stående. Viser en celle en feil som #DIV/0!, kan du peke på den for å lese hvorfor.\n\nKolleger kan skrive i det samme arket samtidig, og hver av dere angrer bare sine egne steg.',
  'sheet.open': 'Nytt regneark',
  'protectSheet.title': 'Beskytt et ark mot endringer',
  'protectSheet.answer':
    'Åpne menyen til arket nederst, og velg **Beskytt arket**. Alle kan fortsatt lese og kopiere. Vil du endre noe, velger du **Slå av beskyttelsen** i den samme menyen.',
  'protectSheet.open': 'Åpne regneark',
}
