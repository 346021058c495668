import { useMutation, useQueryClient } from '@tanstack/react-query'
import { BookOpen } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Select } from '~/shared/ui/Select'
import { chooseTaxRegion } from './taxRegionData'
import { useRegionNames } from './useRegionNames'
import { useTaxJurisdiction } from './useTaxJurisdiction'

/** The first step of the books: by the rules of which country they are kept. */
export function BeginBooks() {
  const { t } = useTranslation('finance')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const canEdit = useModuleAccess().canAccess('finance', 'contribute')
  const { resolveSuggested, isLoading } = useTaxJurisdiction()
  const [chosen, setChosen] = useState<ReturnType<typeof resolveSuggested>>()
  const region = chosen ?? resolveSuggested()
  const begin = useMutation({
    mutationFn: () => chooseTaxRegion(workspaceId, region),
    meta: { failureTitle: t('begin.failed', 'The accounts could not be set up') },
    onSuccess: () =>
      Promise.all(
        ['chart-of-accounts', 'workspaces', 'equity-entities', 'currencies'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      ),
  })
  const regions = useRegionNames()
  if (isLoading) return null
  return (
    <EmptyState
      icon={BookOpen}
      title={t('begin.title', 'Open your books')}
      text={
        canEdit
          ? t('begin.text', 'You get the accounts and taxes that are usual there, and can change them at any time')
          : t('begin.ask', 'Ask a colleague who keeps the books to set up the accounts')
      }
      actions={
        canEdit && (
          <div className="grid w-64 gap-3 text-start">
            <Select label={t('regionName', 'Region')} options={regions} value={region} onChange={setChosen} />
            <Button variant="primary" loading={begin.isPending} onClick={() => begin.mutate()}>
              {t('begin.action', 'Set up accounts')}
            </Button>
          </div>
        )
      }
    />
  )
}
