import type { DocumentPageSettings } from '~/shared/writing/document/pageSettings'

/** A document as it is read, on its pages, where no editor has it open. */
export async function documentAsPdf(name: string, content: string, settings: DocumentPageSettings) {
  const [{ exportDocument }, { layOutAgain }] = await Promise.all([
    import('~/modules/documents/export/exportDocument'),
    import('~/modules/documents/paper/layOutAgain'),
  ])
  const { editor, close } = await layOutAgain(content, settings)
  try {
    return await exportDocument('pdf', { editor, settings, name })
  } finally {
    close()
  }
}
