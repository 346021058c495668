export default {
  'toolbar.backgroundColor': 'Bakgrunnsfarge',
  'toolbar.foregroundColor': 'Forgrunnsfarge',
  'toolbar.swapColors': 'Bytt farger',
  'toolbar.defaultColors': 'Standardfarger',
  'helpMenuAi.aiUnavailable':
    'AI-hjelpen svarer ikke akkurat nå. Bruk søket (forstørrelsesglasset) for å finne et verktøy, trykk «?» for hurtigtaster, eller skriv til oss under Tilbakemelding og hjelp.',
}
