export default {
  'elementsPanel.replaceSelected': 'Erstatt det valgte elementet',
  'elementsPanel.elementReplaced': 'Elementet er erstattet',
  'canvasTemplatesPanel.templateNoContent': 'Malen har ikke noe innhold',
}
