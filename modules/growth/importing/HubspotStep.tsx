import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { ImportKind } from '~/packages/core/customers/importRows'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { outsideListsQuery, type OutsideList } from './importsData'
import { ListChoice } from './ListChoice'
import { hubspotList } from './runImport'
import { StepFooter } from './StepFooter'
import { useStartImport } from './useStartImport'

type Props = { kind: ImportKind; onBack: () => void; onBegin: (runId: string) => void }

/** One of the workspace's lists at HubSpot. */
export function HubspotStep({ kind, onBack, onBegin }: Props) {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const lists = useQuery(outsideListsQuery(workspaceId, 'hubspot', kind))
  const [list, setList] = useState<OutsideList>()
  const begin = useStartImport()
  const start = ({ listId, name, size }: OutsideList) => {
    const order = { kind, source: 'hubspot' as const, name, total: size, next: hubspotList(workspaceId, kind, listId) }
    begin.mutate(order, { onSuccess: ({ id }) => onBegin(id) })
  }
  return (
    <>
      <ListChoice query={lists} value={list} onChange={setList} />
      <StepFooter>
        <Button onClick={onBack}>{t('common:back', 'Back')}</Button>
        <Button variant="primary" disabled={!list} loading={begin.isPending} onClick={() => list && start(list)}>
          {t('import.start', 'Start import')}
        </Button>
      </StepFooter>
    </>
  )
}
