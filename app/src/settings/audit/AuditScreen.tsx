import { Download, History } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSearchParams } from 'react-router'
import { AuditEventSheet, type AuditEventName } from '~/shared/activity/AuditEventSheet'
import { AuditList } from '~/shared/activity/AuditList'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { auditFilterOf, auditList, operationsKind } from './auditList'
import { useAuditExport } from './useAuditExport'

/** What happened in the workspace, in all of its parts. */
export function AuditScreen() {
  const { t } = useTranslation('audit')
  const control = useRecordList(auditList)
  const filter = auditFilterOf(control.state)
  const people = [...useWorkspacePeople(), ...useFormerPeople(true)]
  const exported = useAuditExport(filter, operationsKind(control.state)?.label)
  const [params, setParams] = useSearchParams()
  const [id, source] = [params.get('eventId'), params.get('source')]
  const open = (event?: AuditEventName) => {
    const next = new URLSearchParams(params)
    if (event) next.set('eventId', event.id)
    else next.delete('eventId')
    if (event) next.set('source', event.source)
    else next.delete('source')
    setParams(next, { replace: id !== null })
  }
  return (
    <Page
      title={t('title', 'Audit trail')}
      ground="sheet"
      scrolls={false}
      actions={
        <IconButton
          icon={Download}
          label={t('common:exportCsv', 'Export CSV')}
          loading={exported.isPending}
          onClick={() => exported.mutate()}
        />
      }
    >
      <ListBar
        control={control}
        searchLabel={t('search', 'Search activity')}
        options={{ person: people.map(({ id, name }) => ({ value: id, label: name })) }}
      />
      <AuditList
        filter={filter}
        openId={id ? `${source} ${id}` : undefined}
        onOpen={open}
        noMatch={
          control.isNarrowed && (
            <EmptyState
              icon={History}
              title={t('noMatch', 'Nothing matches')}
              actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
            />
          )
        }
      />
      {id && source && (
        <AuditEventSheet
          event={{ id, source }}
          onOpen={open}
          onClose={() => open()}
          personHref={(person) => `/settings/audit?person=${person}`}
        />
      )}
    </Page>
  )
}
