import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { priorityNames, ticketPriorities, type TicketPriority } from '~/modules/support/services/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { answerTimesQuery, saveAnswerTimes, type AnswerTimes } from './answerTimes'

/** How long customers may wait for the first answer and for the solution. */
export function AnswerTimesForm() {
  const { t } = useTranslation('support')
  const times = useQuery(answerTimesQuery(useWorkspaceId()))
  return (
    <FormSection
      columns={1}
      title={t('times.title', 'Answer times')}
      text={t('times.text', 'In hours, from when the customer asked. What was agreed with a company goes before.')}
    >
      <QueryView query={times}>{(saved) => <TimesForm saved={saved} />}</QueryView>
    </FormSection>
  )
}

function TimesForm({ saved }: { saved: AnswerTimes }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const [typed, setTyped] = useState<Partial<AnswerTimes>>({})
  const times = { ...saved, ...typed }
  const save = useMutation({
    mutationFn: () => saveAnswerTimes(workspaceId, times),
    meta: { failureTitle: t('times.notSaved', 'The answer times could not be saved') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['support-answer-times'] })
      setTyped({})
      void queryClient.invalidateQueries({ queryKey: ['support-tickets-paginated'] })
      void queryClient.invalidateQueries({ queryKey: ['workspace-stats'] })
    },
  })
  const cell = (priority: TicketPriority, name: 'first_response_hours' | 'resolution_hours', label: string) => {
    const words = ticketPriorities[priority].label
    return (
      <NumberField
        label={`${t(words.key, words.english)}: ${label}`}
        hideLabel
        min={1}
        max={10_000}
        value={times[priority][name]}
        onChange={(hours) => setTyped((now) => ({ ...now, [priority]: { ...times[priority], [name]: hours ?? 1 } }))}
      />
    )
  }
  const first = t('times.first', 'First answer')
  const solution = t('times.solution', 'Solution')
  return (
    <form action={() => save.mutate()}>
      <table className="w-full text-sm">
        <thead>
          <tr className="text-xs text-muted-foreground">
            <th scope="col" className="py-2 text-start font-medium">
              {t('ticketBoard.priority', 'Priority')}
            </th>
            {[first, solution].map((label) => (
              <th key={label} scope="col" className="w-32 px-2 text-start last:pe-0 font-medium">
                {label}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {priorityNames.map((priority) => (
            <tr key={priority}>
              <th scope="row" className="text-start font-medium">
                {t(ticketPriorities[priority].label.key, ticketPriorities[priority].label.english)}
              </th>
              <td className="px-2 py-1">{cell(priority, 'first_response_hours', first)}</td>
              <td className="py-1 ps-2">{cell(priority, 'resolution_hours', solution)}</td>
            </tr>
          ))}
        </tbody>
      </table>
      <SaveBar
        isChanged={JSON.stringify(times) !== JSON.stringify(saved)}
        loading={save.isPending}
        onDiscard={() => setTyped({})}
      />
    </form>
  )
}
