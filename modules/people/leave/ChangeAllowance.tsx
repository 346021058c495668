import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import type { LeaveAllowance } from '~/packages/core/leave/balances'
import { leaveAllowancesQuery, type LeavePerson } from './leaveData'

type Props = { person: LeavePerson; year: number; onClose: () => void }

/** What somebody brings along from the year before. */
export function ChangeAllowance(props: Props) {
  const { data } = useQuery(leaveAllowancesQuery(useWorkspaceId(), props.year))
  const known = data?.find((one) => one.employee_id === props.person.employee_id && one.leave_type === 'annual')
  return data && <Form {...props} known={known} />
}

function Form({ person, year, known, onClose }: Props & { known: LeaveAllowance | undefined }) {
  const { t } = useTranslation('leave')
  const queryClient = useQueryClient()
  const workspace_id = useWorkspaceId()
  const { values, field } = useForm({ carried_over: known?.carried_over ?? (0 as number | null) })
  const save = useMutation({
    mutationFn: async () => {
      const row = {
        workspace_id,
        employee_id: person.employee_id,
        year,
        leave_type: 'annual',
        carried_over: values.carried_over ?? 0,
      }
      const once = { onConflict: 'employee_id,year,leave_type' }
      await backendClient.from('leave_allowances').upsert(row, once).throwOnError()
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['leave-allowances'] })
      onClose()
    },
    meta: { failureTitle: t('allowance.failed', 'The days could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={person.name}
      onClose={onClose}
      action={{ label: t('common:saveChanges', 'Save changes'), loading: save.isPending, onClick: () => save.mutate() }}
    >
      <NumberField
        {...field('carried_over')}
        min={0}
        max={366}
        decimals={1}
        label={t('allowance.carried', 'Annual leave carried over from {{year}}', { year: String(year - 1) })}
      />
    </Dialog>
  )
}
