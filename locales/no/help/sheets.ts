export default {
  'importTable.title': 'Hent inn en tabell, og gi den videre',
  'importTable.answer':
    'Slipp en fil på et ark, eller åpne menyen til navnet og velg **Importer …**. Du ser de første radene og hva som ikke kan bli med, og bestemmer hvor tabellen skal. Et Google-ark henter du inn med lenken.\n\n**Eksporter** lager en arbeidsbok, en PDF eller en CSV-fil av alle arkene, ett av dem eller cellene du har valgt.',
  'importTable.open': 'Nytt regneark',
  'understandTable.title': 'Sorter, tegn og oppsummer en tabell',
  'understandTable.answer':
    'Klikk i en kolonne og velg **Sorter** over cellene. Overskriftene blir stående øverst.\n\nVelg to kolonner og **Sett inn diagram**: Diagrammet følger cellene sine. **Pivottabell** lager et ark som summerer og teller etter feltene du drar inn i det. Med **Spør KI** kan du stille spørsmål om det du har valgt.',
  'understandTable.open': 'Åpne regneark',
  'sheet.title': 'Regn i et regneark',
  'sheet.answer':
    'Åpne **Skap** og velg **Regneark**. En formel begynner med **=**: Skriv `=su`, velg **SUM** i listen, og dra over cellene som skal legges sammen.\n\nDra i firkanten i hjørnet av en celle for å fylle formelen nedover. Det som har en **$** foran seg, blir stående. Viser en celle en feil som #DIV/0!, kan du peke på den for å lese hvorfor.\n\nKolleger kan skrive i det samme arket samtidig, og hver av dere angrer bare sine egne steg.',
  'sheet.open': 'Nytt regneark',
  'protectSheet.title': 'Beskytt et ark mot endringer',
  'protectSheet.answer':
    'Åpne menyen til arket nederst, og velg **Beskytt arket**. Alle kan fortsatt lese og kopiere. Vil du endre noe, velger du **Slå av beskyttelsen** i den samme menyen.',
  'protectSheet.open': 'Åpne regneark',
}
