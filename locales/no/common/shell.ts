export default {
  'catchUp.loading': 'Laster nytt',
  'i18n.createNew': 'Lag nytt',
  'i18n.search': 'Søk',
  'i18n.searchK': 'Søk ({{keys}})',
  'palette.label': 'Søk eller gå til',
  'palette.failed': 'Det går ikke å søke i oppføringer uten forbindelse',
  'palette.records': 'Oppføringer',
  'palette.colleagues': 'Kolleger',
  'palette.actions': 'Handlinger',
  'palette.goTo': 'Gå til',
  recordCreated: '{{kind}} er opprettet',
}
