import { useMutation } from '@tanstack/react-query'
import { logFile } from '~/modules/create/services/logEditorAuditEvent'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ProjectOffer } from '~/shared/nav/feature'
import { askToHandOut } from './askToHandOut'
import type { ListedProject } from './listedProject'
import { tellWhile } from './tellWhile'
import { trackStudioEvent } from './trackStudioEvent'

type Project = Pick<ListedProject, 'id' | 'name' | 'kind'>

/** Saves a project on the device as it is stored now. */
export function useProjectDownload() {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: async ({ offer, form, ...project }: Project & { offer: ProjectOffer; form: string }) => {
      const isSaved = await tellWhile(t('drawing', 'Preparing {{name}}…', project), async () => {
        await askToHandOut(
          project,
          'download',
          offer.forms.find(({ id }) => id === form),
        )
        const [download, { saveFiles }] = await Promise.all([offer.download(), import('~/shared/files/saveFiles')])
        const files = await download({ ...project, workspaceId }, form)
        return files === null || saveFiles(files)
      })
      if (!isSaved) throw new Error('There is nothing to download')
      logFile('exported', project, form)
    },
    meta: { failureTitle: t('projectNotDownloaded', 'The project could not be downloaded') },
  })
}

/** Prints a project as it is stored now. */
export function useProjectPrint() {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: async ({ print, ...project }: Project & { print: NonNullable<ProjectOffer['print']> }) => {
      const isDone = await tellWhile(t('drawing', 'Preparing {{name}}…', project), async () => {
        await askToHandOut(project, 'print')
        return (await print())({ ...project, workspaceId })
      })
      if (!isDone) throw new Error('There is nothing to print')
      void trackStudioEvent(project.id, 'printed')
    },
    meta: { failureTitle: t('projectNotPrinted', 'The project could not be printed') },
  })
}
