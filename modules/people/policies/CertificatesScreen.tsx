/*
 * Lists the training records of the workspace under a strip of compliance counts. Records and
 * counts come from separate sources, so a failed count shows dashes and a retry while the table
 * goes on working. One piece of state says which dialog is open, and the table sets it by handing
 * back the clicked record. Records are sorted by urgency before they reach the table, whose
 * columns can sort them in other ways.
 */
import { useQuery } from '@tanstack/react-query'
import { Award, BellRing, Plus } from 'lucide-react'
import { useState } from 'react'
import { employeeAddress } from '~/shared/people/employee'
import { trainingRecordsQuery, validityOf, type TrainingRecord } from '~/modules/people/services/policies'
import { useComplianceGaps } from '~/modules/people/services/useComplianceGaps'
import { ValidityBadge } from '~/modules/people/services/ValidityBadge'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Day } from '~/shared/ui/Day'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FigureStrip } from '~/shared/ui/FigureStrip'
import { HeaderButton } from '~/shared/ui/HeaderButton'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { RowButton } from '~/shared/ui/RowButton'
import { useToday } from '~/shared/ui/useToday'
import { CertificateForm } from './CertificateForm'
import { CertificateMenu } from './CertificateMenu'

/**
 * Loaded through a dynamic import, so the code of this dialog can be kept apart from the screen's
 * own.
 */
const ReminderRules = promptPart(() => import('./ReminderRules').then((file) => file.ReminderRules))

/**
 * Ranks for sorting, lowest first. They are looked up with the result of validityOf, so a new kind
 * of validity needs a rank here: without one the subtraction gives NaN, which is falsy, and the
 * date alone would decide.
 */
const order = { expired: 0, soon: 1, valid: 2 }

/** Who has which certificate, those first that have ended or soon will. */
export function CertificatesScreen() {
  const { t, i18n } = useTranslation('policies')
  const today = useToday()
  // Undefined means that no dialog is open, "new" an empty form, "rules" the reminder rules, and a
  // record the form filled with that record. Sharing one state keeps two dialogs from being open
  // together.
  const [opened, setOpened] = useState<'new' | 'rules' | TrainingRecord>()
  const { gaps, hasFailed, retry } = useComplianceGaps()
  // A dash stands for a failed count, so that it cannot be mistaken for zero. While the counts are
  // still missing this gives undefined, and a true 0 is written as "0".
  const write = (count: number | undefined) => (hasFailed ? '—' : count?.toLocaleString(i18n.language))
  const add = (
    <HeaderButton icon={Plus} label={t('certificate.add', 'Add certificate')} onClick={() => setOpened('new')} />
  )
  // Sorts by rank, then by earlier expiry. Expired against valid gives 0 - 2 = -2, so the expired
  // one leads; equal ranks give 0 and pass on to the dates. A missing date counts as "9", which as
  // text comes after years that begin with 2, so such records end their group. toSorted returns a
  // new array and leaves the cached query data as it was.
  const sorted = (records: TrainingRecord[]) =>
    records.toSorted(
      (a, b) =>
        order[validityOf(a, today)] - order[validityOf(b, today)] ||
        (a.expiry_date ?? '9').localeCompare(b.expiry_date ?? '9'),
    )
  // Hooks are also called inside this JSX, for the records query. An early return above it would
  // change the order of hooks between renders, which React does not allow.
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
      <QueryView
        query={useQuery(trainingRecordsQuery(useWorkspaceId()))}
        errorTitle={t('certificate.failed', 'The certificates could not be loaded')}
        empty={
          <EmptyState
            icon={Award}
            title={t('certificate.empty', 'No certificates yet')}
            text={t('certificate.use', 'Keep courses and certificates here, and get a reminder before they expire')}
            actions={add}
          />
        }
      >
        {(records) => <CertificateTable records={sorted(records)} onOpen={setOpened} />}
      </QueryView>
      {opened && opened !== 'rules' && (
        <CertificateForm record={opened === 'new' ? undefined : opened} onClose={() => setOpened(undefined)} />
      )}
      {opened === 'rules' && <ReminderRules onClose={() => setOpened(undefined)} />}
    </Page>
  )
}

type TableProps = { records: TrainingRecord[]; onOpen: (record: TrainingRecord) => void }

function CertificateTable({ records, onOpen }: TableProps) {
  const { t } = useTranslation('policies')
  const today = useToday()
  // Shared by the column and the list row. Without an expiry it passes the empty value on, and
  // nothing is drawn.
  const until = ({ expiry_date }: TrainingRecord) => expiry_date && <Day value={expiry_date} />
  return (
    <DataTable
      label={t('certificate.title', 'Certificates')}
      rows={records}
      nameOf={({ title }) => title}
      columns={[
        {
          id: 'name',
          label: t('name', 'Name'),
          width: 220,
          grow: 2,
          // The cell draws a button, so sorting needs the plain title beside it.
          sortBy: ({ title }) => title,
          cell: (record) => <RowButton onClick={() => onOpen(record)}>{record.title}</RowButton>,
        },
        {
          id: 'person',
          label: t('certificate.person', 'Person'),
          width: 180,
          stays: true,
          sortBy: ({ employee }) => employee.legal_name,
          cell: ({ employee }) => <RecordLink name={employee.legal_name} href={employeeAddress(employee.id)} />,
        },
        {
          id: 'status',
          label: t('common:column.status', 'Status'),
          width: 130,
          stays: true,
          // Sorts by the same ranks as the screen's first order, not by the wording of the badge,
          // which would differ between languages.
          sortBy: (record) => order[validityOf(record, today)],
          cell: (record) => <ValidityBadge record={record} />,
        },
        {
          id: 'until',
          label: t('certificate.until', 'Valid until'),
          width: 120,
          sortBy: ({ expiry_date }) => expiry_date,
          cell: until,
        },
        {
          id: 'provider',
          label: t('certificate.provider', 'Issued by'),
          width: 160,
          sortBy: ({ provider }) => provider,
          cell: ({ provider }) => provider,
        },
        {
          id: 'menu',
          label: '',
          width: 56,
          grow: 0,
          stays: true,
          isEnd: true,
          cell: (record) => <CertificateMenu record={record} />,
        },
      ]}
      listRow={(record) => ({
        // Gives the same record as a single list entry, with the same opening, badge and menu as
        // the columns. Filtering the detail drops a missing provider, so "name · provider" shrinks
        // to the name without a stray dot.
        onOpen: () => onOpen(record),
        title: record.title,
        end: until(record),
        detail: [record.employee.legal_name, record.provider].filter(Boolean).join(' · '),
        badge: <ValidityBadge record={record} />,
        menu: <CertificateMenu record={record} />,
      })}
    />
  )
}
