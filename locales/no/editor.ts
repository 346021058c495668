import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts(
  {
    'opening.failed': 'Designet kunne ikke åpnes',

    'topBar.back': 'Tilbake til prosjektene',
    'topBar.viewing': 'Du kan se, men ikke endre',
    'topBar.undo': 'Angre',
    'topBar.redo': 'Gjør om',
    'saved.saveNow': 'Lagre nå',
    'outdated.copyName': '{{name}}, min versjon',

    'phone.more': 'Mer',
    'zoom.label': 'Zoom',

    'panels.close': 'Lukk panelet',
    'panels.elements': 'Elementer',

    'import.failed': '{{name}} kunne ikke importeres',

    'chart.title': 'Diagram',
    'chart.series': 'Salg',
    'fill.title': 'Fyll',

    'text.font': 'Skrift',

    'panels.brand': 'Merkevare',
    'library.failed': 'Biblioteket kunne ikke lastes',
    'library.notRead': 'Filen kunne ikke hentes fra biblioteket',
    'fill.stop': 'Farge {{number}}',
    'uploads.library': 'Arbeidsområdets filer',
    'assets.none': 'Ingen bilder ennå',
    'assets.noFilms': 'Ingen filmer ennå',
    'assets.noneFound': 'Ingen bilder heter «{{words}}»',
    'assets.search': 'Søk i bilder',
  },
  import.meta.glob<Record<string, string>>('./editor/*.ts', { eager: true, import: 'default' }),
)
