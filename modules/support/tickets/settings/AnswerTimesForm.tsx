import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { AnswerTimesTable } from './AnswerTimesTable'
import { answerTimesQuery, saveAnswerTimes, type AnswerTimes } from './answerTimes'

/** How long customers may wait for the first answer and for the solution. */
export function AnswerTimesForm() {
  const { t } = useTranslation('support')
  const times = useQuery(answerTimesQuery(useWorkspaceId()))
  return (
    <FormSection
      columns={1}
      title={t('times.title', 'Answer times')}
      text={t('times.text', 'In hours, from when the customer asked. What was agreed with a company takes priority.')}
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
  return (
    <form action={() => save.mutate()}>
      <AnswerTimesTable
        hoursOf={(priority, name) => times[priority][name]}
        onChange={(priority, name, hours) =>
          setTyped((now) => ({ ...now, [priority]: { ...times[priority], [name]: hours ?? 1 } }))
        }
      />
      <SaveBar
        isChanged={JSON.stringify(times) !== JSON.stringify(saved)}
        loading={save.isPending}
        onDiscard={() => setTyped({})}
      />
    </form>
  )
}
