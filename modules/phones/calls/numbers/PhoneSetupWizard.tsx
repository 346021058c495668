/*
 * Takes a number through owner, answers, greeting and test in one dialog. The name of the current
 * step is kept under a key with the number's id, and the position, the indicator and the buttons
 * are derived from it. Owner and route are left to their own components, the chosen folder is
 * written as soon as it is picked, and the greeting is a draft that is written on Next. Finishing
 * the last step forgets the kept one, while closing the dialog leaves it in place.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { MergeStepIndicator } from '~/shared/merging/MergeStepIndicator'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { Textarea } from '~/shared/ui/Textarea'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { NumberOwner } from './NumberOwner'
import { NumberRoute } from './NumberRoute'
import { longestGreeting, type ManagedNumber, useKnowledgeFolders, useNumberChange } from './numbersData'
import { ReceptionistTest } from './ReceptionistTest'

/**
 * The order here is the order of the wizard. Each id needs a label in `names` and a block in the
 * dialog below.
 */
const steps = ['owner', 'answers', 'greeting', 'test'] as const
const nothing = ''

/** Leads through what a new number needs. Whoever closes it early goes on where they were. */
export function PhoneSetupWizard({ number, onClose }: { number: ManagedNumber; onClose: () => void }) {
  const { t } = useTranslation('phone')
  const [kept, setStep, forgetStep] = usePersistedState<string>(`zorvex:phone_setup:${number.id}`, 'owner')
  // findIndex gives -1 for a kept name that is not a step, and Math.max turns that into the first
  // one. 'greeting' gives 2; an unknown name gives max(0, -1) = 0.
  const place = Math.max(
    0,
    steps.findIndex((one) => one === kept),
  )
  const step = steps[place] ?? 'owner'
  // Held here and not in the greeting step, so the draft survives going back and forth. It takes
  // the stored greeting at mount; the list keys the wizard by number, so another number starts
  // with its own.
  const [greeting, setGreeting] = useState(number.greeting ?? '')
  const change = useNumberChange(t('setupWizard.greetingFailed', 'The greeting could not be saved'))
  const { data: folders = [] } = useKnowledgeFolders()
  const names = {
    owner: t('setupWizard.owner', 'Owner'),
    answers: t('setupWizard.answers', 'Who answers'),
    greeting: t('setupWizard.greeting', 'Greeting'),
    test: t('setupWizard.test.title', 'Test'),
  }

  async function goOn() {
    // Blank text counts as no greeting. Three spaces become null, which equals a stored null, so
    // Next moves on without a write.
    const words = greeting.trim() || null
    if (step === 'greeting' && words !== number.greeting) {
      // mutateAsync rejects on failure. Turning both outcomes into a boolean avoids an unhandled
      // rejection, and on false the wizard stays at this step with the text intact.
      const isKept = await change.mutateAsync({ id: number.id, greeting: words }).then(
        () => true,
        () => false,
      )
      if (!isKept) return
    }
    // Past the last step there is nothing: at 'test' place is 3 and steps[4] is undefined, so the
    // code goes on to finish.
    const next = steps[place + 1]
    if (next) return setStep(next)
    // Forgotten before closing, so opening the wizard again for this number starts at the owner.
    forgetStep()
    onClose()
  }

  // Back changes the step and saves nothing. An edited greeting stays a draft until Next is
  // pressed at its own step.
  return (
    <Dialog
      title={t('setupWizard.title', 'Set up {{number}}', { number: formatPhoneForDisplay(number.phone_number) })}
      onClose={onClose}
      footer={
        <span className="flex w-full justify-end gap-2">
          {place > 0 && (
            <Button variant="ghost" onClick={() => setStep(steps[place - 1] ?? 'owner')}>
              {t('common:back', 'Back')}
            </Button>
          )}
          <Button variant="primary" onClick={goOn}>
            {step === 'test' ? t('setupWizard.done', 'Done') : t('setupWizard.next', 'Next')}
          </Button>
        </span>
      }
    >
      <MergeStepIndicator
        steps={steps.map((id, index) => ({ id, label: names[id], done: index < place }))}
        currentStep={step}
      />
      <div className="grid min-h-48 content-start gap-4 pt-4">
        {step === 'owner' && (
          <div data-saved>
            <NumberOwner number={number} />
          </div>
        )}
        {step === 'answers' && <NumberRoute number={number} />}
        {step === 'greeting' && (
          <>
            <div {...(greeting.trim() === (number.greeting ?? '') && { 'data-saved': true })}>
              <Textarea
                label={t('setupWizard.heard', 'What callers hear while it rings')}
                value={greeting}
                onChange={setGreeting}
                maxLength={longestGreeting}
              />
            </div>
            <Select
              label={t('setupWizard.knowledge', 'What its answers come from')}
              help={t('setupWizard.knowledgeHelp', 'Pages of this folder that are for everybody')}
              options={[
                { value: nothing, label: t('setupWizard.noKnowledge', 'No folder') },
                ...folders.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              value={number.kb_collection_id ?? nothing}
              onChange={(folder) => change.mutate({ id: number.id, kb_collection_id: folder || null })}
            />
          </>
        )}
        {step === 'test' && <ReceptionistTest number={number} />}
      </div>
    </Dialog>
  )
}
