/*
 * Shows in the inspector which form the selected place displays and lets the user pick another.
 * formPlaceOf finds the place from the selected part, and the chosen id is stored as an attribute
 * on it, so the page itself carries the choice. Forms with a mailto action count as places too,
 * until a choice replaces them.
 */
import { useQuery } from '@tanstack/react-query'
import { PanelSection } from '~/shared/builder/inspector/fields'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Select } from '~/shared/ui/Select'
import { TextLink } from '~/shared/ui/TextLink'
import { formAttribute, formPlaceOf, websiteFormsQuery } from './websiteForms'

/** Which form a place on the page shows. */
export function FormSection() {
  const { t } = useTranslation('sites')
  const { pages, workspaceId } = usePageEditor()
  const { part } = useSelectedPart()
  const place = formPlaceOf(part)
  // Hooks must run on every render, so without a place the query is disabled here instead of being
  // skipped by the early return below.
  const { data: forms } = useQuery({ ...websiteFormsQuery(workspaceId), enabled: place !== undefined })
  // Only decides whether the link to the forms is shown; choosing one does not depend on it.
  const mayEdit = useModuleAccess().canAccess('support', 'view')
  if (!place) return null
  const { [formAttribute]: chosen, action } = place.getAttributes()
  const id = String(chosen ?? '')
  // Waits for the list, so the closed note does not flash while it loads. An empty id means
  // nothing is chosen yet. With id "b" and the forms "a" and "c", the place is closed and the
  // select falls back to its placeholder.
  const isClosed = id !== '' && forms !== undefined && !forms.some((form) => form.id === id)
  const choose = (next: string) => {
    if (action === undefined) return void place.addAttributes({ [formAttribute]: next })
    // One from before becomes a place that names its form.
    const [made] = place.replaceWith(`<div class="site-form" ${formAttribute}="${next}"></div>`)
    // The replaced part is gone, so the new one is selected to keep this section on screen.
    return pages.builder.get()?.select(made)
  }
  return (
    <PanelSection title={t('form.title', 'Form')}>
      <Select
        size="sm"
        label={t('form.which', 'Which one')}
        placeholder={t('form.choose', 'Choose a form')}
        value={isClosed ? '' : id}
        onChange={choose}
        options={(forms ?? []).map((form) => ({ value: form.id, label: form.name }))}
      />
      <p className="text-xs text-muted-foreground">
        {isClosed
          ? t('form.closed', 'The form here is no longer published. Visitors read that it is closed.')
          : action === undefined
            ? t(
                'form.text',
                'Answers arrive in Customers › Forms. Visitors always see the form as it was last published.',
              )
            : t('form.old', 'Answers go to {{address}}, and arrive in Customers › Forms.', {
                address: String(action).replace(/^mailto:/i, ''),
              })}{' '}
        {mayEdit && (
          <TextLink to={id ? `/customers/forms/${id}` : '/customers/forms'}>
            {id ? t('form.edit', 'Edit the form') : t('form.all', 'Go to the forms')}
          </TextLink>
        )}
      </p>
    </PanelSection>
  )
}
