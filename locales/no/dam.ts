import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'downloadPresets.sizeNotAvailable': 'Størrelsen er ikke tilgjengelig',
  'downloadPresets.title': 'Last ned i en annen størrelse',
  'downloadPresets.fit': 'Tilpasning',
  'downloadPresets.cover': 'Fyll',
  'downloadPresets.contain': 'Hele',
  'downloadPresets.format': 'Format',
  'downloadPresets.quality': 'Kvalitet',
  'downloadPresets.tooSmall':
    'Originalbildet ({{originalWidth}}x{{originalHeight}}) er for lite. Det måtte forstørres {{upscalePct}} %.',
  'downloadPresets.willUpscale': 'Blir forstørret {{upscalePct}} % fra originalen',
  'kb.skipAction': 'Hopp over',
  'kb.updateAction': 'Oppdater',
  'kb.updatePromptDescription': '"{{name}}" er indeksert i kunnskapsbasen. Vil du oppdatere den med den nye versjonen?',
  'kb.updatePromptTitle': 'Oppdatere kunnskapsbasen?',
  'share.cannotShare': 'Denne filen kan ikke deles',
  'share.notAvailable': 'Filen er ikke tilgjengelig for deling',
  'share.restricted': 'Deling av denne filen er begrenset',
  'folderRulesDialog.description':
    'Gruppesynlighet og handlingsregler gjelder for denne mappen og filene i den, med mindre en fil har egne regler.',
  'folderRulesDialog.titleWithFolder': 'Tillatelser – {{folderName}}',
  'restrictions.allowed': 'Tillatt',
  'restrictions.denied': 'Nektet',
  'restrictions.requiresApproval': 'Krever godkjenning',
  'download.downloadingFiles': 'Laster ned {{count}} filer',
  'download.downloadingOneFile': 'Laster ned 1 fil',
  'microsoftDrive.importComplete': 'Importen fra Microsoft OneDrive er ferdig',
  'microsoftDrive.successfullyImported': '{{combined}} er importert',
  'microsoftDrive.scanningFolderStructure': 'Ser gjennom mappene …',
  'microsoftDrive.filesWillAppear': 'Filene dukker opp etter hvert som de importeres.',
})
