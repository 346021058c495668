import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import type { ListControl } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import type { Project } from '~/shared/flow/projects/projectsData'

/** Offers to open a project for everybody in the view and the order in which somebody has just put it. */
export function KeepView({ project, control }: { project: Project; control: ListControl }) {
  const { t } = useTranslation('work')
  const queryClient = useQueryClient()
  const { list, state } = control
  const keep = useMutation({
    mutationFn: () => changeRow('projects', project.id, { default_view: state.view, default_sort: state.sort }),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['task-projects'] }),
    meta: { failureTitle: t('viewNotKept', 'The view could not be saved') },
  })
  const isKept = state.sort === list.sort && state.view === (project.default_view ?? list.views?.[0])
  if (isKept) return null
  return (
    <Button size="sm" variant="ghost" loading={keep.isPending} onClick={() => keep.mutate()}>
      {t('keepView', 'Save for everybody')}
    </Button>
  )
}
