/*
 * Puts the builder's data into translated words: problems, units of time and the names of mails.
 * It keeps no state, so the rules stay in the validation and only their wording is decided here.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNumber } from '~/modules/marketing/services/useNumber'
import type { DelayUnit, SequenceProblem, Step } from './sequences'

/** What the builder says of waits, mails and what is missing. */
export function useSequenceWords() {
  const { t } = useTranslation('sequences')
  const { number } = useNumber()

  const missing = {
    subject: t('builder.missingSubject', 'an email subject'),
    body: t('builder.missingBody', 'an email body'),
    both: t('builder.missingSubjectBody', 'an email subject and body'),
  }
  // Expects the problem as validation gives it, and chooses the sentence by its kind.
  const problem = (found: SequenceProblem): string => {
    switch (found.kind) {
      case 'name':
        return t('builder.errName', 'Give the sequence a name.')
      case 'noSteps':
        return t('builder.errNoSteps', 'Add an email before activating.')
      case 'mailbox':
        return t('builder.errMailbox', 'Pick a sending mailbox before activating.')
      case 'list':
        return t('builder.errList', 'Choose the segment that begins this sequence.')
      case 'step':
        // Places count from 0 in the data and from 1 for people, so a problem at 1 is told as step
        // 2.
        return t('builder.errStep', 'Step {{step}} is missing {{missing}}.', {
          step: found.at + 1,
          missing: missing[found.missing],
        })
      // Only spam is left here, which is why the name and the reason can be read without a further
      // check.
      default:
        return t(
          'builder.errSpam',
          'A step ("{{name}}") looks like spam and would be blocked: {{reason}}. Please revise.',
          { name: found.name, reason: found.reason },
        )
    }
  }

  // The count selects the singular or plural form and is not part of the text, so the number has
  // to be shown beside it.
  const unitsOf = (count: number): Record<DelayUnit, string> => ({
    minutes: t('units.minutes', { defaultValue_one: 'minute', defaultValue_other: 'minutes', count }),
    hours: t('units.hours', { defaultValue_one: 'hour', defaultValue_other: 'hours', count }),
    days: t('units.days', { defaultValue_one: 'day', defaultValue_other: 'days', count }),
    weeks: t('units.weeks', { defaultValue_one: 'week', defaultValue_other: 'weeks', count }),
  })
  return {
    problem,
    unitsOf,
    number,
    // Falls back from the name to the subject and then to the place, so a mail with neither at
    // place 0 is called "Email 1".
    nameOf: (step: Pick<Step, 'name' | 'subject'>, at: number) =>
      step.name || step.subject || t('mailNumber', 'Email {{number}}', { number: at + 1 }),
  }
}
