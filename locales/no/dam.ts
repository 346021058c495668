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
})
