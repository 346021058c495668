/*
 * Takes a person through the checklist of one inspection, has them sign it and hands in the
 * result. The inspection is looked up by the id in the address, and its answers live in persisted
 * state under that same id, so somebody who leaves halfway finds them again. Submitting scores the
 * answers, passes the row to the write queue, and then clears the stored answers, corrects the
 * cached lists and leads back to the person's safety page. That order matters, because the answers
 * may go once the queue has accepted them and not before.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { SearchX } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { useIsStoringPhotos } from '~/modules/people/safety/PhotosField'
import { answerOf, ownSafetyAddress, readSections, resultOf, type Answer } from '~/modules/people/safety/safety'
import { ownInspectionsQuery, type OwnInspection } from '~/modules/people/safety/safetyData'
import { MemberPage } from '~/shared/people/MemberPage'
import { fetchNext } from '~/packages/core/boot/promptPart'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { writeRow } from '~/packages/core/offline/writeQueue'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { SignaturePad, type SignatureHandle } from '~/shared/signing/SignaturePad'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Progress } from '~/shared/ui/Progress'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { QuestionCard } from './QuestionCard'

// Where a submitted inspection leads, also in a hall without reception.
fetchNext(() => import('./OwnSafetyScreen'))

/** Goes through a checklist on the spot: a question a screen on phones, a list on wide ones. Nothing needs reception. */
export function InspectScreen() {
  const { t } = useTranslation('safety')
  const { id = '' } = useParams()
  const query = useQuery(ownInspectionsQuery(useWorkspaceId(), useUserId()))
  // Undefined while the list loads and also when the id is not in it. QueryView tells the two
  // apart below.
  const inspection = query.data?.find((one) => one.id === id)
  // A found inspection is shown whatever the query is doing, so a refetch that fails does not take
  // the questions away. The key makes Questions start anew for another id, as its place is worked
  // out on mounting.
  return (
    <MemberPage title={inspection?.title ?? t('inspection.one', 'Inspection')}>
      {inspection ? (
        <Questions key={id} inspection={inspection} />
      ) : (
        <QueryView query={query}>
          {() => (
            <EmptyState
              icon={SearchX}
              title={t('inspection.missing', 'This inspection no longer exists, or it is not assigned to you')}
            />
          )}
        </QueryView>
      )}
    </MemberPage>
  )
}

function Questions({ inspection }: { inspection: OwnInspection }) {
  const { t, i18n } = useTranslation('safety')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const isPhone = !useMatchMedia('(min-width: 48rem)')
  // Filled while the signature section is on screen. The submit button sits in that same section,
  // so the pad is there when it is pressed.
  const pad = useRef<SignatureHandle>(null)
  // Keyed by question id. A missing entry means not answered yet, while "na" is an answer like the
  // others.
  const [answers, setAnswers, forget] = usePersistedState<Record<string, Answer>>(
    `zorvex:inspection:${inspection.id}`,
    {},
  )
  // Keeps the submit button loading. The answers are read when submitting begins, so a photo
  // stored after that would not be in them.
  const isStoring = useIsStoringPhotos(inspection.id)
  const sections = readSections(inspection.template?.sections)
  const questions = sections.flatMap(({ title, questions: own }) => own.map((question) => ({ ...question, title })))
  // Starts at the first question without an answer: with the first two of five answered, at index
  // 2. When all are answered findIndex gives -1, which becomes 0, so the person begins at the
  // first card again.
  const [place, setPlace] = useState(() =>
    Math.max(
      0,
      questions.findIndex(({ id }) => !answers[id]),
    ),
  )
  const isWhole = questions.every(({ id }) => answers[id])
  const submit = useMutation({
    // Without reception the browser keeps it, and sends it once.
    networkMode: 'always',
    mutationFn: async () => {
      // Follows the order of the checklist and drops stored answers whose question is no longer in
      // it. The wording is copied in, so the record stays readable after the checklist changes.
      const given = questions.flatMap(({ id, text }) => (answers[id] ? [{ ...answers[id], question: text }] : []))
      const result = resultOf(given, inspection.template)
      // Score, maximum and verdict come from resultOf. The time is that of the submission on this
      // device, taken before the row is handed to the queue.
      const sent = await writeRow({
        resource: 'plotvex_inspections',
        label: inspection.title,
        kind: 'update',
        key: { column: 'id', value: inspection.id },
        values: {
          ...result,
          status: 'completed',
          answers: given,
          signature_url: pad.current?.read() ?? null,
          completed_at: new Date().toISOString(),
        },
        replaced: { status: 'in_progress' },
      })
      return { ...result, sent }
    },
    // Also runs for a queued write, where "sent" holds "queued" and the text says so instead of
    // giving the score.
    onSuccess: ({ score, passed, sent }) => {
      // The score is a whole number up to 100 and the percent style wants a fraction: 78 becomes
      // 0.78 and reads as 78 %. Nothing to score gives an empty string, which is filtered out of
      // the text.
      const percent = score === null ? '' : (score / 100).toLocaleString(i18n.language, { style: 'percent' })
      const words = passed === null ? '' : passed ? t('result.passed', 'Passed') : t('result.notPassed', 'Not passed')
      showToast({
        title: t('hr:memberPlotvexInspect.toasts.inspectionSubmitted', 'Inspection submitted!'),
        text:
          sent === 'queued'
            ? t('inspection.waits', 'It stays on this device and is sent once you are online again')
            : [percent, words].filter(Boolean).join(' · '),
      })
      // Stands in onSuccess, so a failed submission leaves the answers in place for another try.
      forget()
      // Marks the inspection as completed in each cached list of own inspections, so the next page
      // shows the result without reception.
      queryClient.setQueriesData<OwnInspection[]>({ queryKey: ['plotvex-inspections', 'own'] }, (all) =>
        all?.map((one) => (one.id === inspection.id ? { ...one, status: 'completed', score, passed } : one)),
      )
      // Skipped for a queued write: the server would still return the inspection as in progress
      // and undo the change just made to the cache.
      if (sent === 'sent') void queryClient.invalidateQueries({ queryKey: ['plotvex-inspections'] })
      void navigate(ownSafetyAddress, { replace: true })
    },
    meta: { failureTitle: t('inspection.notSent', 'The inspection could not be submitted') },
  })
  // A photo may arrive when its card has made way for the next: what was answered meanwhile stays.
  const change = (id: string, next: Partial<Answer>) =>
    setAnswers((now) => ({ ...now, [id]: { ...(now[id] ?? answerOf(id, 'na')), ...next } }))
  // Choosing another value replaces value and points but keeps a note or photo, since change
  // merges into what is there.
  const answer = (id: string, value: Answer['value']) => {
    change(id, answerOf(id, value))
    // After "no" the card stays, so that a note and a photo can be added. Otherwise it moves on,
    // at most to one past the last question.
    if (isPhone && value !== 'no') setPlace(Math.min(questions.length, place + 1))
  }
  const card = (question: (typeof questions)[number]) => (
    <QuestionCard
      key={question.id}
      inspectionId={inspection.id}
      question={question}
      answer={answers[question.id]}
      onAnswer={(value) => answer(question.id, value)}
      onChange={(next) => change(question.id, next)}
    />
  )
  // Undefined once place equals the number of questions: with five questions, index 5 is the
  // signature step on phones.
  const shown = questions[place]
  const isAtEnd = !isPhone || !shown
  // Until the next page is there, questions without their answers would look as if all were lost.
  if (submit.isSuccess) return null
  return (
    <div className="grid gap-4 pb-8">
      <Progress
        value={questions.filter(({ id }) => answers[id]).length / Math.max(1, questions.length)}
        label={inspection.title}
      />
      {isPhone ? shown && card(shown) : questions.map(card)}
      {isAtEnd && (
        <section className="grid gap-3 rounded-lg border bg-card p-5">
          <h2 className="text-sm font-semibold">{t('signature', 'Signature')}</h2>
          <SignaturePad ref={pad} keepAs={`inspection-signature:${inspection.id}`} />
          {!isWhole && (
            <p className="text-sm text-muted-foreground">
              {t('inspection.open', 'Some questions are not answered yet')}
            </p>
          )}
          <Button
            variant="primary"
            size="lg"
            disabled={!isWhole}
            loading={submit.isPending || isStoring}
            onClick={() => submit.mutate()}
          >
            {t('inspection.submit', 'Submit inspection')}
          </Button>
        </section>
      )}
      {isPhone && (
        <div className="flex justify-between">
          <Button size="lg" variant="ghost" disabled={place === 0} onClick={() => setPlace(place - 1)}>
            {t('inspection.back', 'Back')}
          </Button>
          {shown && (
            <Button size="lg" disabled={!answers[shown.id]} onClick={() => setPlace(place + 1)}>
              {t('inspection.next', 'Next')}
            </Button>
          )}
        </div>
      )}
    </div>
  )
}
