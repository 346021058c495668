export default {
  'elementsPanel.replaceSelected': 'Erstatt det valgte elementet',
  'elementsPanel.elementReplaced': 'Elementet er erstattet',
  'canvasTemplatesPanel.templateNoContent': 'Malen har ikke noe innhold',
  'canvas.brandKits.noBrandKitsYet': 'Ingen merkevaresett ennå',
  'canvas.brandKits.createBrandKit': 'Opprett merkevaresett',
  'i18n.noSelection': 'Ingenting er valgt',
  'i18n.selectElementsToApplyColor': 'Velg elementene som skal få fargen.',
}
