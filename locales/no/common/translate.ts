export default {
  'panels.translate.from': 'Fra',
  'panels.translate.to': 'Til',
  'panels.translate.all': 'Alle',
  'panels.translate.selected': 'Valgte',
  'panels.translate.search': 'Søk etter språk',
  'i18n.sourceLanguage': 'Kildespråk',
  'i18n.selectTargetLanguage': 'Velg målspråk',
}
