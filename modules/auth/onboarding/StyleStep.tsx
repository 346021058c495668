/*
 * Shows the last step of the wizard, where somebody picks a document style or says that they bring
 * their own templates. Both choices go straight into the wizard's data through `change`, so
 * nothing is held here. Submitting calls `onFinish`, and the step before is reached with
 * `goTo(1)`.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormProblem } from '~/modules/auth/services/frame/FormProblem'
import { RoadForm } from '~/modules/auth/services/frame/RoadForm'
import { StepButtons } from '~/modules/auth/services/wizard/StepButtons'
import { Checkbox } from '~/shared/ui/Checkbox'
import { StyleSheetMark } from './StyleSheetMark'
import { templateStyles } from './templateStyles'
import type { Wizard } from './useWizard'
import { isWizardStepComplete } from './wizard'

type Props = Wizard & {
  onFinish: () => void
  /**
   * The wizard also sets this while a logo is being uploaded, because until then `logoUrl` is only
   * a preview address of this page.
   */
  isFinishing: boolean
  /** Why the workspace could not be made. */
  problem?: string
}

/**
 * The focus goes to the chosen style, or to the first one if none is chosen yet. Ticking the box
 * for own templates disables the styles but keeps `templateStyle`, so unticking brings the choice
 * back; `provisioningPayload` leaves the style out while the box is ticked.
 */
export function StyleStep({ data, change, goTo, onFinish, isFinishing, problem }: Props) {
  const { t } = useTranslation('onboarding')
  // Steps count from 0, so 2 is this one. The result tells the form whether it is ready, and after
  // a try it puts the hint to choose a style before any `problem` from the server.
  const isChosen = isWizardStepComplete(2, data)
  return (
    <RoadForm isReady={isChosen} onSubmit={onFinish}>
      {(isTried) => (
        <>
          <fieldset disabled={data.bringOwnTemplates} className="grid grid-cols-3 gap-2 disabled:opacity-50">
            <legend className="sr-only">{t('style.label', 'Document style')}</legend>
            {templateStyles.map((style, index) => (
              <label
                key={style.id}
                className="grid gap-1.5 rounded-lg border bg-card p-1.5 text-sm font-medium hover:bg-hover has-checked:border-primary has-checked:ring-1 has-checked:ring-primary has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring"
              >
                <input
                  type="radio"
                  name="style"
                  className="sr-only"
                  autoFocus={data.templateStyle ? style.id === data.templateStyle : index === 0}
                  checked={style.id === data.templateStyle}
                  onChange={() => change({ templateStyle: style.id })}
                />
                <StyleSheetMark style={style} primary={data.primaryColor || undefined} />
                <span className="px-1">{t(style.name.key, style.name.english)}</span>
              </label>
            ))}
          </fieldset>
          <Checkbox
            label={t('style.own', 'We have our own templates')}
            value={data.bringOwnTemplates}
            onChange={(bringOwnTemplates) => change({ bringOwnTemplates })}
          />
          <FormProblem
            text={isTried && !isChosen ? t('style.missing', 'Choose a style. You can change it at any time.') : problem}
          />
          <StepButtons label={t('create', 'Create workspace')} loading={isFinishing} onBack={() => goTo(1)} />
        </>
      )}
    </RoadForm>
  )
}
