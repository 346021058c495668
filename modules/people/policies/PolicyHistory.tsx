/*
 * Shows who has accepted a policy and which texts came before the current one. The two cards run
 * on separate queries, so one can fail or load while the other is already readable.
 * Acknowledgments are fetched for the workspace and narrowed to this policy here, whereas versions
 * are fetched for the policy alone. Choosing an earlier version puts it into state, which opens a
 * dialog with its text.
 */
import { compareWords } from '~/packages/core/languages/compareWords'
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { employeeAddress } from '~/shared/people/employee'
import { PolicyText } from '~/modules/people/services/PolicyText'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Card } from '~/shared/ui/Card'
import { CardRow } from '~/shared/ui/CardRow'
import { Day } from '~/shared/ui/Day'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import {
  acknowledgmentsQuery,
  versionsQuery,
  type Acknowledgment,
  type Policy,
  type PolicyVersion,
} from './policiesData'

/** Who is late first, then who has time left. */
const order = ({ status }: Acknowledgment) => ['overdue', 'pending', 'acknowledged'].indexOf(status)

/** Earlier texts of a policy, and who has accepted which. */
export function PolicyHistory({ policy }: { policy: Policy }) {
  const { t } = useTranslation('policies')
  const versions = useQuery(versionsQuery(policy.id))
  const acknowledgments = useQuery(acknowledgmentsQuery(policy.workspace_id))
  // Holds the whole version and not just its id, so the dialog needs no further lookup. Undefined
  // means that no dialog is open.
  const [read, setRead] = useState<PolicyVersion>()
  // Stays undefined until the acknowledgments have loaded. The status rank decides first (overdue
  // 0, pending 1, acknowledged 2) and the legal name breaks ties: pending Ben, overdue Zoe and
  // pending Ada become Zoe, Ada, Ben. A status outside these three would get -1 from indexOf and
  // land at the top, so a new one has to be added to the list in order.
  const given = acknowledgments.data
    ?.filter(({ policy_id }) => policy_id === policy.id)
    .toSorted((a, b) => order(a) - order(b) || compareWords(a.employee.legal_name, b.employee.legal_name))
  // Counts acknowledged records whichever version they name, so somebody who accepted an earlier
  // text is included.
  const accepted = given?.filter(({ status }) => status === 'acknowledged').length ?? 0
  // The first QueryView ignores the data it hands over and draws the narrowed list instead. The
  // workspace may well have acknowledgments while this policy has none, so that case is handled
  // inside the function and not by an empty prop. An acknowledged row shows the version that was
  // accepted, for example "v2"; the others show their due date and status. For the earlier
  // versions the query is already limited to the policy, so the empty prop is enough there.
  return (
    <div className="grid gap-6">
      <Card
        title={t('accepted', 'Accepted')}
        actions={
          given?.length ? (
            <span className="tnum pe-2 text-sm text-muted-foreground">
              {t('acceptedOf', '{{accepted}} of {{total}} accepted', { accepted, total: given.length })}
            </span>
          ) : undefined
        }
      >
        <QueryView query={acknowledgments} size="panel" errorTitle={t('acceptedFailed', 'This could not be loaded')}>
          {() =>
            given?.length ? (
              <ul className="max-h-96 overflow-y-auto pb-2">
                {given.map(({ id, employee, status, version, due_date }) => (
                  <CardRow key={id} href={employeeAddress(employee.id)}>
                    <span className="min-w-0 flex-1 truncate">{employee.legal_name}</span>
                    {status === 'acknowledged' ? (
                      <StatusBadge status="accepted" variant="green" label={`v${version}`} />
                    ) : (
                      <>
                        <span className="text-xs text-muted-foreground">
                          <Day value={due_date} />
                        </span>
                        <StatusBadge status={status} />
                      </>
                    )}
                  </CardRow>
                ))}
              </ul>
            ) : (
              <p className="px-4 pb-4 text-sm text-muted-foreground">{t('nobody', 'Nobody has accepted it yet')}</p>
            )
          }
        </QueryView>
      </Card>
      <Card title={t('versions', 'Earlier versions')} count={versions.data?.length}>
        <QueryView
          query={versions}
          size="panel"
          empty={<p className="px-4 pb-4 text-sm text-muted-foreground">{t('noVersions', 'This is the first one')}</p>}
        >
          {(all) => (
            <ul className="pb-2">
              {all.map((version) => (
                <li key={version.id}>
                  <button
                    type="button"
                    onClick={() => setRead(version)}
                    className="ring-inset-focus mx-2 flex h-9 w-[calc(100%-16px)] items-center gap-2.5 rounded-sm px-2 text-start text-sm hover:bg-hover pointer-coarse:h-11"
                  >
                    <span className="tnum font-medium">v{version.version_number}</span>
                    <span className="min-w-0 flex-1 truncate text-muted-foreground">{version.title}</span>
                    <span className="text-xs text-muted-foreground">
                      <Day value={version.created_at} />
                    </span>
                  </button>
                </li>
              ))}
            </ul>
          )}
        </QueryView>
      </Card>
      {read && (
        <Dialog size="lg" title={`${read.title} · v${read.version_number}`} onClose={() => setRead(undefined)}>
          <div className="text-base">
            <PolicyText content={read.content} />
          </div>
        </Dialog>
      )}
    </div>
  )
}
