import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { FileText, Plus, Send } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { envelopeAddress } from '~/modules/legal/services/signing/envelopes'
import { ContractDialog } from '~/shared/people/ContractDialog'
import { openHrFile } from '~/modules/people/services/openHrFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { PartProps } from '~/shared/nav/feature'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { writeDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { contractsQuery, sendContract, type Contract } from './contracts'
import { NewContract } from './NewContract'
import { employeeQuery } from './staffData'
import { useSender } from '~/modules/legal/services/signing/useSender'

/** The contracts of a person: drafts, those on their way, and signed ones. */
export function ContractsTab({ recordId }: PartProps) {
  const { t } = useTranslation('staff')
  const { data: employee } = useQuery(employeeQuery(useWorkspaceId(), recordId))
  const [isOpen, setOpen] = useState(false)
  const write = (
    <Button icon={Plus} onClick={() => setOpen(true)}>
      {t('contract.new', 'New Contract')}
    </Button>
  )
  return (
    <div className="mx-auto max-w-read px-4 py-5 md:px-6">
      <QueryView
        query={useQuery(contractsQuery(recordId))}
        errorTitle={t('contract.failed', 'The contracts could not be loaded')}
        empty={
          <EmptyState
            icon={FileText}
            size="panel"
            title={t('contract.empty', 'No contract yet')}
            text={t('contract.use', 'Write one from a template, or read a signed one with “Read a contract”')}
            actions={write}
          />
        }
      >
        {(contracts) => (
          <>
            <div className="mb-4 flex justify-end">{write}</div>
            <ul className="divide-y border-y">
              {contracts.map((contract) => (
                <ContractRow key={contract.id} contract={contract} person={employee} />
              ))}
            </ul>
          </>
        )}
      </QueryView>
      {isOpen && employee && <NewContract employee={employee} onClose={() => setOpen(false)} />}
    </div>
  )
}

function ContractRow({
  contract,
  person,
}: {
  contract: Contract
  person: Parameters<typeof sendContract>[1] | undefined | null
}) {
  const { t, i18n } = useTranslation('staff')
  const queryClient = useQueryClient()
  const sender = useSender()
  const [again] = useState(() => crypto.randomUUID())
  const send = useMutation({
    mutationFn: async () => person && sendContract(contract, person, sender, again),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['employee-contracts'] }),
    meta: { failureTitle: t('contract.notSent', 'The contract could not be sent') },
  })
  const [isReading, setReading] = useState(false)
  const write = useMutation({
    mutationFn: (html_content: string) => changeRow('employee_contracts', contract.id, { html_content }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['employee-contracts'] }),
    meta: { failureTitle: t('contract.notWritten', 'The contract could not be written') },
  })
  const open = useMutation({
    mutationFn: openHrFile,
    meta: { failureTitle: t('contract.notOpened', 'The file could not be opened') },
  })
  const {
    title,
    status,
    start_date,
    end_date,
    notice_period_days: notice,
    governing_law,
    envelope_id,
    file_path,
  } = contract
  const terms = [
    [start_date, end_date].flatMap((day) => (day ? [writeDay(day, i18n.language)] : [])).join(' – '),
    notice && t('contract.noticeDays', '{{count}} days’ notice', { count: notice }),
    governing_law,
  ]
  return (
    <li className="flex items-center gap-3 py-3 text-sm">
      <span className="min-w-0 flex-1">
        {envelope_id && status !== 'draft' ? (
          <Link
            to={envelopeAddress(envelope_id)}
            className="touch-target relative block overflow-x-clip text-ellipsis whitespace-nowrap rounded-xs font-medium"
          >
            {title}
          </Link>
        ) : contract.html_content ? (
          <button
            type="button"
            onClick={() => setReading(true)}
            className="block max-w-full truncate rounded-xs text-start font-medium"
          >
            {title}
          </button>
        ) : (
          <span className="block truncate font-medium">{title}</span>
        )}
        <span className="text-xs text-muted-foreground">{terms.filter(Boolean).join(' · ')}</span>
      </span>
      <StatusBadge status={status} />
      {file_path && (
        <Button size="sm" loading={open.isPending} onClick={() => open.mutate(file_path)}>
          {t('contract.open', 'Open')}
        </Button>
      )}
      {status === 'draft' && (
        <Button
          size="sm"
          icon={Send}
          loading={send.isPending}
          onClick={() => send.mutateAsync().catch(() => undefined)}
        >
          {t('contract.send', 'Send for signature')}
        </Button>
      )}
      {isReading && (
        <ContractDialog
          contract={contract}
          onSave={status === 'draft' ? (html_content) => write.mutateAsync(html_content) : undefined}
          onClose={() => setReading(false)}
        />
      )}
    </li>
  )
}
