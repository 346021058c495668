import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { ContractDialog } from '~/shared/people/ContractDialog'
import { openHrFile } from '~/modules/people/services/openHrFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { StatusBadge } from '~/shared/ui/StatusBadge'

const ownContractsQuery = (employeeId: string) =>
  backendQuery(['employee-contracts', employeeId, 'own'], () =>
    backendClient
      .from('employee_contracts')
      .select('id, title, status, file_path, html_content')
      .eq('employee_id', employeeId),
  )

/** Signed contracts and those that wait for a signature. */
export function OwnContracts({ employeeId }: { employeeId: string }) {
  const { t } = useTranslation('leave')
  const { data = [] } = useQuery(ownContractsQuery(employeeId))
  const open = useMutation({
    mutationFn: openHrFile,
    meta: { failureTitle: t('own.notOpened', 'The file could not be opened') },
  })
  const [read, setRead] = useState<{ title: string; html_content: string }>()
  if (data.length === 0) return null
  return (
    <Card title={t('own.contracts', 'My contracts')} count={data.length}>
      <ul className="divide-y border-t">
        {data.map(({ file_path, ...contract }) => (
          <li key={contract.id} className="flex items-center gap-3 px-4 py-2.5 text-sm">
            <span className="min-w-0 flex-1 truncate font-medium">{contract.title}</span>
            <StatusBadge status={contract.status} />
            {(file_path || contract.html_content) && (
              <Button
                size="sm"
                loading={open.isPending}
                onClick={() => (file_path ? open.mutate(file_path) : setRead(contract))}
              >
                {t('own.open', 'Open')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {read && <ContractDialog contract={read} onClose={() => setRead(undefined)} />}
    </Card>
  )
}
