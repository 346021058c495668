import { acceptSuggestions } from '~/shared/writing/document/acceptSuggestions'
import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

/**
 * A document as it is read, on its pages, where no editor has it open: with all that was suggested in it, as nobody is asked.
 * `places` are those of its fields.
 */
export async function documentAsPdf(name: string, content: string, settings: DocumentPageSettings) {
  const [{ exportDocument }, { layOutAgain }, { fieldPlacesIn }] = await Promise.all([
    import('~/modules/documents/export/exportDocument'),
    import('~/modules/documents/paper/layOutAgain'),
    import('~/modules/documents/paper/fieldPlaces'),
  ])
  const { editor, close } = await layOutAgain(acceptSuggestions(content), settings)
  try {
    const places = fieldPlacesIn(editor)
    return { ...(await exportDocument('pdf', { editor, settings, name })), places }
  } finally {
    close()
  }
}
