import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useCompany } from '~/shared/customers/useCompany'
import { useCrmRights } from '~/shared/customers/useCrmRights'
import { ticketQueries, type TicketPriority } from '~/shared/tickets/ticket'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject } from '~/packages/db/jsonObject'
import type { PartProps } from '~/shared/nav/feature'
import { changeRow } from '~/shared/records/changeRow'
import { SideCard } from '~/shared/records/SideCard'
import { Button } from '~/shared/ui/Button'
import { answerTimesQuery, type Hours } from './answerTimes'
import { AnswerTimesTable } from './AnswerTimesTable'

type Agreed = Partial<Record<TicketPriority, Partial<Hours>>>

/** Beside a company: the answer times that were agreed with it alone. What stays empty is as everywhere. */
export function CompanyAnswerTimes({ recordId }: PartProps) {
  const { t } = useTranslation('support')
  const queryClient = useQueryClient()
  const { canEdit } = useCrmRights()
  const { company } = useCompany(recordId)
  const { data: usual } = useQuery(answerTimesQuery(useWorkspaceId()))
  const [typed, setTyped] = useState<Agreed>()
  const [isOpen, setOpen] = useState(false)
  const stored = jsonObject(jsonObject(jsonObject(company?.custom_fields).sla_override).policies) as Agreed
  const times = typed ?? stored
  const save = useMutation({
    mutationFn: () => changeRow('hub_companies', recordId, { custom_fields: { sla_override: { policies: times } } }),
    onSuccess: async () => {
      for (const name of ['vip-account-sla-overrides', ...ticketQueries]) {
        void queryClient.invalidateQueries({ queryKey: [name] })
      }
      await queryClient.invalidateQueries({ queryKey: ['companies'] })
      setTyped(undefined)
    },
    meta: { failureTitle: t('times.notSaved', 'The answer times could not be saved') },
  })
  if (!company || !canEdit) return null
  const isAgreed = Object.values(stored).some((hours) => Object.keys(hours ?? {}).length > 0)
  return (
    <SideCard title={t('times.title', 'Answer times')}>
      {isAgreed || isOpen ? (
        <form action={() => save.mutate()}>
          <AnswerTimesTable
            hoursOf={(priority, name) => times[priority]?.[name] ?? null}
            usual={(priority, name) => usual?.[priority][name]}
            onChange={(priority, name, hours) => {
              const { [name]: _, ...others } = times[priority] ?? {}
              setTyped({ ...times, [priority]: hours === null ? others : { ...others, [name]: hours } })
            }}
          />
          {typed && (
            <div className="mt-3 flex justify-end gap-2">
              <Button size="sm" variant="ghost" onClick={() => setTyped(undefined)}>
                {t('common:discard', 'Discard')}
              </Button>
              <Button size="sm" variant="primary" type="submit" loading={save.isPending}>
                {t('common:save', 'Save')}
              </Button>
            </div>
          )}
        </form>
      ) : (
        <p className="mt-1 text-sm text-muted-foreground">
          {t('times.asEverywhere', 'As for all customers.')}{' '}
          <button type="button" className="text-primary-text hover:underline" onClick={() => setOpen(true)}>
            {t('times.agree', 'Set other times')}
          </button>
        </p>
      )}
    </SideCard>
  )
}
