import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { measurementUnits } from '~/packages/core/documents/measurementUnit'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { deleteRow } from '~/shared/records/changeRow'
import { showToast } from '~/shared/ui/showToast'
import { customSizesKey, customSizesQuery } from './customSizesData'
import { type CustomSize, isPossibleSize, isSameSize, type PageSize, roundedSize, writeSize } from './pageSize'

const alreadyThere = '23505'

/** The sizes of the workspace, to choose from, to keep and to remove. */
export function useCustomSizes() {
  const { t, i18n } = useTranslation('projects')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: rows = [] } = useQuery(customSizesQuery(workspaceId))
  const sizes = rows.flatMap((row): CustomSize[] => {
    const unit = measurementUnits.find((one) => one === row.unit)
    return unit ? [{ ...row, unit }] : []
  })
  const refresh = () => queryClient.invalidateQueries({ queryKey: [customSizesKey, workspaceId] })
  const tellDouble = () =>
    showToast({ kind: 'info', title: t('projects.sizeAlreadySaved', 'That size is already saved.') })

  const saving = useMutation({
    mutationFn: async ({ name, ...size }: PageSize & { name: string }) => {
      const label = name.trim() || writeSize(size, i18n.language)
      const row = { ...size, label, source: 'manual', workspace_id: workspaceId }
      const { error } = await backendClient.from('workspace_custom_sizes').insert(row)
      // A colleague may have been faster.
      if (error?.code === alreadyThere) return tellDouble()
      if (error) throw error
      return showToast({ title: t('projects.sizeSaved', 'Custom size saved') })
    },
    onSettled: refresh,
    meta: { failureTitle: t('projects.failedToSaveSize', 'Failed to save size') },
  })
  const removing = useMutation({
    mutationFn: (id: string) => deleteRow('workspace_custom_sizes', id),
    onSettled: refresh,
    meta: { failureTitle: t('sizes.notRemoved', 'The size could not be removed') },
  })

  /** Answers what is wrong with the size, or nothing. */
  const saveCustomSize = (wanted: PageSize, name: string): string | undefined => {
    if (!workspaceId) return t('projects.workspaceNotReady', 'Workspace not ready.')
    if (!isPossibleSize(wanted)) return t('projects.enterValidDimensions', 'Enter valid width and height.')
    const size = roundedSize(wanted)
    if (sizes.some((saved) => isSameSize(saved, size))) tellDouble()
    else saving.mutate({ ...size, name })
    return undefined
  }
  return { sizes, saveCustomSize, isSaving: saving.isPending, removeSize: removing.mutate }
}
