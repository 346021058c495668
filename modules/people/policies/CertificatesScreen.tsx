import { useQuery } from '@tanstack/react-query'
import { Award, BellRing, Plus } from 'lucide-react'
import { useState } from 'react'
import { employeeAddress } from '~/modules/people/services/employee'
import { trainingRecordsQuery, validityOf, type TrainingRecord } from '~/modules/people/services/policies'
import { useComplianceGaps } from '~/modules/people/services/useComplianceGaps'
import { ValidityBadge } from '~/modules/people/services/ValidityBadge'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { useToday } from '~/shared/ui/useToday'
import { Link } from 'react-router'
import { CertificateForm } from './CertificateForm'
import { CertificateMenu } from './CertificateMenu'

const ReminderRules = promptPart(() => import('./ReminderRules').then((file) => file.ReminderRules))

const order = { expired: 0, soon: 1, valid: 2 }

/** Who has which certificate, those first that have ended or soon will. */
export function CertificatesScreen() {
  const { t, i18n } = useTranslation('policies')
  const today = useToday()
  const [opened, setOpened] = useState<'new' | 'rules' | TrainingRecord>()
  const { gaps, hasFailed, retry } = useComplianceGaps()
  const write = (count: number | undefined) => (hasFailed ? '—' : count?.toLocaleString(i18n.language))
  const add = (
    <HeaderButton icon={Plus} label={t('certificate.add', 'Add certificate')} onClick={() => setOpened('new')} />
  )
  const sorted = (records: TrainingRecord[]) =>
    records.toSorted(
      (a, b) =>
        order[validityOf(a, today)] - order[validityOf(b, today)] ||
        (a.expiry_date ?? '9').localeCompare(b.expiry_date ?? '9'),
    )
  return (
    <Page
      title={t('certificate.title', 'Certificates')}
      ground="sheet"
      scrolls={false}
      path={<BackToList href="/hr" label={t('toHr', 'Go to HR')} />}
      actions={
        <>
          <Button icon={BellRing} onClick={() => setOpened('rules')}>
            {t('rule.title', 'Reminders')}
          </Button>
          {add}
        </>
      }
    >
      <FigureStrip
        figures={[
          { label: t('certificate.expired', 'Expired'), value: write(gaps?.expiredCertifications) },
          { label: t('certificate.soon', 'Expiring soon'), value: write(gaps?.expiringSoonCertifications) },
          { label: t('overdue', 'Policies not accepted in time'), value: write(gaps?.overdueAcknowledgments) },
        ]}
      />
      {hasFailed && (
        <p role="alert" className="px-4 pb-3 text-sm text-red-text md:px-6">
          {t('gapsFailed', 'What is late could not be counted.')}{' '}
          <Button variant="link" size="xs" onClick={retry}>
            {t('common:tryAgain', 'Try again')}
          </Button>
        </p>
      )}
      <div className="scroll-region border-t">
        <QueryView
          query={useQuery(trainingRecordsQuery(useWorkspaceId()))}
          errorTitle={t('certificate.failed', 'The certificates could not be loaded')}
          empty={
            <EmptyState
              icon={Award}
              title={t('certificate.empty', 'No certificates yet')}
              text={t('certificate.use', 'Keep courses and certificates here, and hear before they end')}
              actions={add}
            />
          }
        >
          {(records) => (
            <ul aria-label={t('certificate.title', 'Certificates')} className="divide-y border-b">
              {sorted(records).map((record) => (
                <li key={record.id} className="flex items-center gap-4 py-3 ps-4 pe-3 text-sm md:ps-6 md:pe-5">
                  <div className="min-w-0 flex-1">
                    <button
                      type="button"
                      onClick={() => setOpened(record)}
                      className="block max-w-full truncate text-start font-medium hover:underline"
                    >
                      {record.title}
                    </button>
                    <p className="mt-0.5 truncate text-xs text-muted-foreground">
                      <Link to={employeeAddress(record.employee.id)} className="hover:underline">
                        {record.employee.legal_name}
                      </Link>
                      {record.provider && ` · ${record.provider}`}
                    </p>
                  </div>
                  <span className="tnum text-muted-foreground max-sm:hidden">
                    <Day value={record.expiry_date} />
                  </span>
                  <ValidityBadge record={record} />
                  <CertificateMenu record={record} />
                </li>
              ))}
            </ul>
          )}
        </QueryView>
      </div>
      {opened && opened !== 'rules' && (
        <CertificateForm record={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
      {opened === 'rules' && <ReminderRules onClose={() => setOpened(undefined)} />}
    </Page>
  )
}
