export default {
  'i18n.everyoneIn': 'Alle i {{name}}',
  'i18n.onlyMembers': 'Inviter dem til arbeidsområdet først',
  'i18n.failedToLoad': 'Kunne ikke lastes',
  'i18n.permissionAdded': 'Tilgangen er gitt',
  'i18n.permissionNotRemoved': 'Kunne ikke fjerne tilgangen',
  'i18n.permissionNotUpdated': 'Kunne ikke endre tilgangen',
  'i18n.permissionRemoved': 'Tilgangen er fjernet',
  'i18n.permissionUpdated': 'Tilgangen er endret',
  'i18n.previewUnavailableInBrowserUseThe':
    'Kan ikke forhåndsvises i nettleseren. Bruk valgene nedenfor for å se filen.',
  'i18n.refreshPreview': 'Oppdater forhåndsvisningen',
  'i18n.unknownGroup': 'Ukjent gruppe',
  'i18n.unknownUser': 'Ukjent bruker',
}
