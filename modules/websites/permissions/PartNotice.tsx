/*
 * Tells whoever selects a part what the template says about it. The cases are tried in order and
 * the first that fits is shown: rules that failed to load, a text that breaks its rules, then a
 * fixed part or a limit of length. Nothing is rendered where none of them fits.
 */
import { Lock } from 'lucide-react'
import { useSelectedPart } from '~/shared/builder/pageEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textProblem } from '~/packages/core/templates/rules/textRules'
import { Button } from '~/shared/ui/Button'
import { placeholderKey, placeholderOf } from './websitePermissions'
import type { TemplateRules } from './useTemplateRules'

/** Says why a chosen part stays as it is, and how long its text may be. */
export function PartNotice({ rules }: { rules: TemplateRules }) {
  const { t } = useTranslation('sites')
  const { part } = useSelectedPart()
  const { resolver, hasFailed, readAgain } = rules
  if (hasFailed)
    return (
      <div className="grid justify-items-start gap-2 border-b bg-amber-soft px-4 py-3 text-sm text-amber-text">
        {t('rules.notRead', 'The rules of the template could not be loaded. Until then nothing can be changed.')}
        <Button size="sm" loading={false} onClick={() => readAgain()}>
          {t('common:tryAgain', 'Try again')}
        </Button>
      </div>
    )
  // Looks outwards from the selection, so a bold word inside a field brings up the notice of that
  // field.
  const field = placeholderOf(part)
  const key = placeholderKey(field)
  if (!field || !key || !resolver.hasRestrictions) return null
  const isPicture = field.get('type') === 'image'
  const { canEdit, maxLength, textContent } = resolver.resolveElement({ id: key, type: isPicture ? 'image' : 'text' })
  // A fixed field gets a sentence by its type. One that can be edited with a `maxLength` of 40
  // gets the limit, and without a limit `words` is falsy, which ends in no notice.
  const words = !canEdit
    ? isPicture
      ? t('rules.picture', 'This image belongs to the template and stays as it is.')
      : t('rules.text', 'This text belongs to the template and stays as it is.')
    : maxLength && t('rules.most', 'The template allows {{count}} characters here.', { count: maxLength })
  // Only a field that can be edited is checked, as nobody could mend a fixed one here.
  const problem = canEdit && textContent && textProblem(field.getEl()?.textContent ?? '', textContent)
  if (problem)
    return (
      <p role="alert" className="border-b bg-amber-soft px-4 py-3 text-sm text-amber-text">
        {t(problem.key, problem.english, problem.values)}
      </p>
    )
  if (!words) return null
  return (
    <p className="flex gap-2 border-b px-4 py-3 text-sm text-muted-foreground">
      <Lock size={16} aria-hidden className="mt-0.5 shrink-0" />
      {words}
    </p>
  )
}
