import { useCallback, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { documentFonts, fontStylesheet } from '~/packages/core/documents/webFonts'
import type { ContactFormField, FormContent } from '~/packages/core/forms/contactForm'
import { classes } from '~/shared/ui/classes'
import { buildContainerStyle, buildFieldCssVariables, buildWrapperStyle } from '~/packages/core/forms/formStyles'
import './form.css'

type Props = {
  form: FormContent
  /** Draws one field; hidden ones don't come here. */
  children: (field: ContactFormField) => ReactNode
  onSubmit: () => void
  isSending?: boolean
  /** A field that only programs find. */
  trap?: ReactNode
  /** Why it could not be sent. */
  failure?: string
}

/** A form as visitors see it, in the looks that it was given. */
export function FormView({ form, children, onSubmit, isSending, trap, failure }: Props) {
  const { t } = useTranslation('forms')
  const { styling, settings, fields } = form
  return (
    <FormSheet form={form}>
      <form
        noValidate
        onSubmit={(event) => {
          event.preventDefault()
          if (!isSending) onSubmit()
        }}
      >
        <h1 className="font-semibold wrap-break-word">{form.name}</h1>
        {form.description && <p className="mt-2 whitespace-pre-line">{form.description}</p>}
        {trap}
        <div className="contact-form-fields">
          {fields
            .filter(({ type }) => type !== 'hidden')
            .map((field) => (
              <div key={field.id} className={classes(field.width === 'half' && 'is-half')}>
                {children(field)}
              </div>
            ))}
        </div>
        {failure && (
          <p role="alert" className="contact-form-problem">
            {failure}
          </p>
        )}
        <button
          type="submit"
          className="contact-form-button"
          style={{ marginTop: styling.sectionSpacing ?? '24px' }}
          aria-disabled={isSending || undefined}
        >
          {isSending ? t('sending', 'Sending…') : settings.submitLabel || t('send', 'Send')}
        </button>
      </form>
    </FormSheet>
  )
}

/** What a form lies on, which stays when the thanks take its place. */
export function FormSheet({ form: { styling }, children }: { form: FormContent; children: ReactNode }) {
  const font = styling.fontFamily
  return (
    <div className="contact-form" style={{ ...buildWrapperStyle(styling), ...buildFieldCssVariables(styling) }}>
      {font && documentFonts.includes(font) && <link rel="stylesheet" href={fontStylesheet(font)} />}
      <div style={buildContainerStyle(styling)}>{children}</div>
    </div>
  )
}

/** What stands there once a form was sent. */
export function FormThanks({ form }: { form: FormContent }) {
  const { t } = useTranslation('forms')
  // Whoever has sent a long form stands far below.
  const show = useCallback((thanks: HTMLElement | null) => {
    thanks?.scrollIntoView({ block: 'center' })
  }, [])
  return (
    <FormSheet form={form}>
      <output ref={show} className="block whitespace-pre-line">
        {form.success_message || t('thanks', 'Thank you. We have received your answers and will be in touch.')}
      </output>
    </FormSheet>
  )
}
