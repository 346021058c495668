export default {
  'permissions.presetContentOnly': 'Bare innhold',
  'permissions.presetFullyEditable': 'Kan endres fritt',
  'permissions.presetPositionOnly': 'Bare plassering',
  'permissions.presetTemplateField': 'Malfelt',
  'permissions.presetViewOnly': 'Bare visning',
  'autoLayout.childResizing': 'Størrelse i rammen',
  'chartEditor.chart': 'Diagram',
  'chartEditor.legacyMessage':
    'Dette diagrammet ble laget før det kunne redigeres her. Slett det og lag det på nytt fra panelet med elementer for å kunne redigere det.',
  'link.add': 'Legg til lenke',
  'link.remove': 'Fjern lenken',
  'link.mixed': 'Blandet',
  'link.urlPlaceholder': 'https://example.com',
  'link.refused': 'Skriv en nettadresse, en e-postadresse eller et telefonnummer',
  'i18n.link': 'Lenke',
  opacityOf: 'Dekkevne: {{name}}',
}
