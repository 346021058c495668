import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ProjectKind } from '~/modules/create/services/projectKinds'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { tellWhile } from './tellWhile'

export type DownloadForm = 'pdf' | 'pictures'
export type ProjectForm = DownloadForm | 'html' | 'markdown' | 'text' | 'csv'

/** As what a project of each kind can be saved; films and photos follow with their editors. */
export const downloadForms: Record<ProjectKind, ProjectForm[]> = {
  design: ['pdf', 'pictures'],
  presentation: ['pdf', 'pictures'],
  whiteboard: ['pdf', 'pictures'],
  document: ['html', 'markdown', 'text'],
  sheet: ['csv'],
  website: ['html'],
  newsletter: ['html'],
  photo: [],
  video: [],
}

type Download = { id: string; name: string; kind: ProjectKind; form: ProjectForm }

/** Saves a project on the device as it is stored now. */
export function useProjectDownload() {
  const { t } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  return useMutation({
    mutationFn: async ({ form, ...project }: Download) => {
      const isSaved = await tellWhile(t('drawing', 'Preparing {{name}}…', { name: project.name }), async () =>
        form === 'pdf' || form === 'pictures'
          ? (await import('~/modules/exchange/services/download/downloadDesign')).downloadDesign(project.id, form)
          : (await import('~/modules/exchange/services/download/downloadProject')).downloadProject(
              project,
              form,
              workspaceId,
            ),
      )
      if (!isSaved) throw new Error('There is nothing to download')
    },
    meta: { failureTitle: t('projectNotDownloaded', 'The project could not be downloaded') },
  })
}

/** Prints a project that is drawn on pages. */
export function useProjectPrint() {
  const { t } = useTranslation('projects')
  return useMutation({
    mutationFn: async ({ id, name }: Pick<Download, 'id' | 'name'>) => {
      const { printDesign } = await import('~/modules/exchange/services/download/printDesign')
      const isDone = await tellWhile(t('drawing', 'Preparing {{name}}…', { name }), () => printDesign(id))
      if (!isDone) throw new Error('There is nothing to print')
    },
    meta: { failureTitle: t('projectNotPrinted', 'The project could not be printed') },
  })
}
