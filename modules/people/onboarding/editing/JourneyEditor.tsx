/*
 * Lets HR edit a journey and its steps in one form, while colleagues may be changing the same
 * journey. The form remembers the version it began from, and saving applies the difference between
 * that and what was typed to the newest version from the backend. Changes to steps, whether from
 * the list or from the dialog, only alter the form; the save bar sends them all together. An
 * untouched form follows whatever the query brings.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { ArrowDown, ArrowUp, Plus, SearchX, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { journeyQuery, type WholeJourney } from '~/modules/people/onboarding/onboardingData'
import { storedStep, stepTypes, type EditedStep } from '~/modules/people/onboarding/steps'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { unitLetters } from '~/packages/core/languages/writeUnit'
import { backendClient } from '~/packages/db/backendClient'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { useForm } from '~/shared/records/useForm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FormSection } from '~/shared/ui/FormSection'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { NumberField } from '~/shared/ui/NumberField'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { changedUpon, formOf, type JourneyForm } from './journeyForm'
import { StepDialog } from './StepDialog'

/** A journey as HR writes it: what it is called, who gets it, and its steps. */
export function JourneyEditor() {
  const { t } = useTranslation('journeys')
  // The query answers with a list. If it is empty, the journey taken from it is undefined and the
  // page says that it no longer exists. The key on the form starts it afresh for another journey,
  // so nothing typed for one is carried over to the next.
  const query = useQuery(journeyQuery(useParams().id ?? ''))
  return (
    <Page
      title={query.data?.[0]?.name ?? t('one', 'Journey')}
      width="form"
      path={<BackToList href="/hr/onboarding?tab=journeys" label={t('toJourneys', 'Go to the journeys')} />}
    >
      <QueryView query={query} errorTitle={t('oneFailed', 'This journey could not be loaded')}>
        {([journey]) =>
          journey ? (
            <Form key={journey.id} journey={journey} />
          ) : (
            <EmptyState icon={SearchX} title={t('oneMissing', 'This journey no longer exists')} />
          )
        }
      </QueryView>
    </Page>
  )
}

/**
 * Compares by content, since formOf builds new objects on each render. The order of keys and of
 * steps counts as well: moving a step is a change, and both sides must list their fields in the
 * same order, as formOf does and changedUpon keeps up.
 */
const isSame = (one: JourneyForm, other: JourneyForm) => JSON.stringify(one) === JSON.stringify(other)

/**
 * Three versions meet here: stored is what the query holds now, first is what the typing began
 * from, and values is what the form shows. Values against first tells whether there is something
 * to save; first against stored tells whether colleagues have saved something since.
 */
function Form({ journey }: { journey: WholeJourney }) {
  const { t, i18n } = useTranslation('journeys')
  const queryClient = useQueryClient()
  const refresh = useTableRefresh()
  const stored = formOf(journey)
  // Takes stored from the first render only. Later versions come in through begin or after a save,
  // never by themselves, or the base for telling changes apart would be lost.
  const [first, setFirst] = useState(stored)
  // A name made up of spaces counts as missing, and saving then stops at form.check().
  const form = useForm(stored, ({ name }) => ({ name: !name.trim() && t('nameless', 'Enter a name') }))
  const { values, field, change } = form
  const isChanged = !isSame(values, first)
  // Moves the base and the typed values together, so nothing counts as changed afterwards. It is
  // called during render below, which ends after one repeat because first then equals stored.
  // Discarding uses it as well and so lands on the newest stored version, not on the one where
  // typing began.
  const begin = (from: JourneyForm) => {
    setFirst(from)
    change(from)
  }
  // Whoever has changed nothing sees what colleagues do.
  if (!isChanged && !isSame(first, stored)) begin(stored)
  const save = useMutation({
    mutationFn: async (sent: JourneyForm) => {
      // A staleTime of 0 forces a request even if the cache looks fresh, so the merge builds on
      // what colleagues have saved up to this moment.
      const [newest] = await queryClient.fetchQuery({ ...journeyQuery(journey.id), staleTime: 0 })
      // If typing began at name A and 3 hours, a colleague has since saved 5 hours, and this form
      // says name B, then name B with 5 hours is sent. Where both changed the same field, the one
      // sent here wins. If the journey is no longer found, the form is sent as it stands.
      const { steps, ...about } = newest ? changedUpon(formOf(newest), sent, first) : sent
      await backendClient
        .rpc('save_journey', { p_id: journey.id, p_journey: about, p_steps: steps.map(storedStep) })
        .throwOnError()
      // Hands on the merged version, not the typed one, since it may hold changes of colleagues
      // that this form has not shown yet.
      return { ...about, steps }
    },
    onSuccess: async (saved, sent) => {
      // Has to come before the base moves. Once first is the saved version and nothing else is
      // typed, the check during render takes over whatever stored holds, and an old copy there
      // would put the former text back into the form.
      await refresh('onboarding_journeys', 'employee_onboarding')
      setFirst(saved)
      // Typing may have gone on while the save was running. What differs from the sent values is
      // laid upon the saved version and still counts as unsaved; with no further typing the form
      // becomes exactly what was saved.
      change((typed) => changedUpon(saved, typed, sent))
      showToast({ title: t('saved', 'Journey saved') })
    },
    meta: { failureTitle: t('notSaved', 'The journey could not be changed') },
  })
  return (
    <div className="pb-8">
      <FormSection title={t('one', 'Journey')}>
        <TextField {...field('name')} required label={t('name', 'Name')} />
        <NumberField
          {...field('estimated_duration_hours')}
          min={0}
          label={t('hours', 'Takes about')}
          unit={unitLetters('hour', i18n.language)}
        />
        <div className="sm:col-span-2">
          <TextField {...field('description')} label={t('about', 'What it is about')} />
        </div>
        <Checkbox {...field('auto_assign')} label={t('auto', 'For everybody who is hired')} />
      </FormSection>
      <FormSection
        columns={1}
        title={t('stepsTitle', 'Steps')}
        text={t('stepsText', 'People go through them from top to bottom')}
      >
        <Steps steps={values.steps} onChange={(steps) => change({ steps })} />
      </FormSection>
      <SaveBar
        isChanged={isChanged}
        loading={save.isPending}
        onDiscard={() => begin(stored)}
        onSave={() => form.check() && save.mutate(values)}
      />
    </div>
  )
}

/**
 * Keeps no copy of the steps: each action hands a new list to onChange, and the form above decides
 * when it is saved.
 */
function Steps({ steps, onChange }: { steps: EditedStep[]; onChange: (steps: EditedStep[]) => void }) {
  const { t } = useTranslation('journeys')
  // Undefined means that the dialog is closed, an empty object that a step is being added, and one
  // with edit that this step is being changed.
  const [opened, setOpened] = useState<{ edit?: EditedStep }>()
  const move = (from: number, to: number) => {
    const next = [...steps]
    // The inner splice runs first, so the target index counts in the list without the moved step.
    // Moving 0 to 1 in A, B, C leaves B, C and then gives B, A, C. It works on a copy because the
    // given array belongs to the form.
    next.splice(to, 0, ...next.splice(from, 1))
    onChange(next)
  }
  // A known id is replaced in its place and an unknown one goes to the end, so the dialog can
  // report added and edited steps in the same way.
  const keep = (step: EditedStep) =>
    onChange(
      steps.some(({ id }) => id === step.id) ? steps.map((one) => (one.id === step.id ? step : one)) : [...steps, step],
    )
  return (
    <div className="grid justify-items-start gap-3">
      {steps.length > 0 && (
        <ol className="w-full divide-y rounded-lg border bg-card">
          {steps.map((step, index) => {
            // A kind that is not in the list has no label, so the line below the title stays empty
            // instead of failing.
            const type = stepTypes[step.step_type]
            return (
              <li key={step.id} className="relative flex items-center gap-3 px-4 py-2.5 text-sm hover:bg-hover">
                <span className="tnum w-5 text-subtle-foreground">{index + 1}</span>
                <span className="min-w-0 flex-1">
                  <button
                    type="button"
                    onClick={() => setOpened({ edit: step })}
                    className="ring-inset-focus block max-w-full truncate text-start font-medium after:absolute after:inset-0"
                  >
                    {step.title}
                  </button>
                  <span className="block truncate text-xs text-muted-foreground">
                    {type && t(type.key, type.english)}
                  </span>
                </span>
                {!step.is_required && <Tag>{t('optional', 'Optional')}</Tag>}
                <span className="relative">
                  <MoreMenu
                    name={step.title}
                    entries={[
                      index > 0 && {
                        label: t('moveUp', 'Move up'),
                        icon: ArrowUp,
                        // Not offered on the first step, because splice would count an index of -1
                        // from the end of the list.
                        onSelect: () => move(index, index - 1),
                      },
                      index < steps.length - 1 && {
                        label: t('moveDown', 'Move down'),
                        icon: ArrowDown,
                        onSelect: () => move(index, index + 1),
                      },
                      'line',
                      {
                        label: t('removeStep', 'Remove step'),
                        icon: Trash2,
                        danger: true,
                        // On saving, a step that is in first but gone from the form counts as
                        // removed here, even if a colleague has edited it meanwhile. One that is
                        // missing from first as well is a colleague's new step and stays.
                        onSelect: () => onChange(steps.filter(({ id }) => id !== step.id)),
                      },
                    ]}
                  />
                </span>
              </li>
            )
          })}
        </ol>
      )}
      <Button icon={Plus} onClick={() => setOpened({})}>
        {t('addStep', 'Add step')}
      </Button>
      {opened && <StepDialog step={opened.edit} onKeep={keep} onClose={() => setOpened(undefined)} />}
    </div>
  )
}
