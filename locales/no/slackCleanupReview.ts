import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  access: 'Tilgang til Slack',
  back: 'Tilbake til Tilkoblinger',
  documents: 'Dokumenter',
  failed: 'Oversikten kunne ikke lastes',
  films: 'Videoer',
  kept: '{{count}} beholdt',
  none: 'Ingenting fra Slack',
  noneText: 'Filer som kommer fra Slack, står her sammen med det som er fjernet.',
  pictures: 'Bilder',
  removed: '{{count}} fjernet',
  removedOn: 'Innloggingen til {{account}}, fjernet {{day}}',
  text: 'Filer som kom fra Slack, blir værende i biblioteket når Slack kobles fra.',
  title: 'Det som kom fra Slack',
})
