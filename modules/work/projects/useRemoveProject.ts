import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Project } from '~/shared/flow/projects/projectsData'
import { useRecordChanges } from '~/shared/records/useRecordChanges'

/** Puts a project into the bin, with its tasks. Undo brings all of them back. */
export function useRemoveProject() {
  const { t } = useTranslation('work')
  return useRecordChanges<Project>({
    kind: 'project',
    table: 'projects',
    lists: ['task-projects', 'project-tasks', 'my-tasks', 'next-tasks', 'record-tasks'],
    nameOf: ({ name }) => name,
    hasBin: true,
    words: {
      notCreated: t('projectNotSaved', 'The project could not be saved'),
      deleted: () => t('projectDeleted', 'Project deleted with its tasks'),
    },
  }).remove
}
