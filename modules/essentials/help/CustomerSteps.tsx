import { useTranslation } from '~/packages/core/languages/useTranslation'
import { SetupStepCard } from './SetupStepCard'
import { setupSteps, useSetupChecklist } from './useSetupChecklist'

/** Of the first steps those with customers, above their overview until the last one is done. */
export function CustomerSteps() {
  const { t } = useTranslation('help')
  const { readiness, state } = useSetupChecklist()
  const steps = readiness.checks.flatMap(({ id, href, status }) => {
    const step = setupSteps.find((one) => one.id === id)
    return step && href.startsWith('/customers') ? { step, isDone: status === 'complete' } : []
  })
  if (state.dismissed || readiness.state === 'loading' || steps.every(({ isDone }) => isDone)) return null
  const title = t('checklist.customers', 'First steps with customers')
  return (
    <section aria-label={title}>
      <h2 className="mb-2 text-sm font-semibold">{title}</h2>
      <ul className="grid grid-cols-1 gap-3 sm:grid-cols-2 md:gap-4">
        {steps.map(({ step, isDone }) => (
          <li key={step.id}>
            <SetupStepCard step={step} isDone={isDone} />
          </li>
        ))}
      </ul>
    </section>
  )
}
