import { fetchDesignProject } from '~/modules/create/services/fetchDesignProject'
import { waitingFileOf } from '~/modules/documents/services/waitingFile'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { openWaitingFile } from './readWaitingText'
import { storeWordText } from './storeWordText'

/** Stores the text of a Word file that waits to be opened, as its editor would. */
export async function storeWaitingText(id: string): Promise<void> {
  const project = await fetchDesignProject(id, true)
  const file = project && waitingFileOf(project)
  if (!file) return
  if (!project.can_edit)
    throw refusal(
      translations.t('projects:openFirst', 'Open it once first, so that its pages can be made from the imported file'),
    )
  await storeWordText(await openWaitingFile(file), project, () => undefined)
}
