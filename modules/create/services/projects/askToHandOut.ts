import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { evaluateTemplateGate, type HandingOut } from '~/shared/drawing/permissions/templateGate'
import type { ProjectForm } from '~/shared/nav/feature'

type Rules = { [key: string]: unknown } | null | undefined

/** Whether a template lets its projects leave in this form. */
export function opensForm(rules: Rules, { id, names = [id] }: Pick<ProjectForm, 'id' | 'names'>): boolean {
  const formats: unknown[] = Array.isArray(rules?.formats) ? rules.formats : []
  return formats.length === 0 || names.some((name) => formats.includes(name))
}

type Leaving = { id: string; template_rules?: PermissionMap | null }

/**
 * Asked before a file of a project is written here. The server knows what its template says by now, and who has agreed; what
 * refuses it is thrown.
 */
export async function askToHandOut(
  { id: project, template_rules }: Leaving,
  act: HandingOut,
  form?: Pick<ProjectForm, 'id' | 'names'>,
): Promise<void> {
  const forms = form && (form.names ?? [form.id])
  const { data } = await backendClient.rpc('may_hand_out', { project, act, ...(forms && { forms }) }).throwOnError()
  if (data) return
  const { t } = translations
  const isAsked = evaluateTemplateGate(template_rules ?? undefined, act).requiresApproval
  throw refusal(
    isAsked
      ? t('templates:needsApproval', 'Needs approval')
      : t('projects:notLetOut', 'Its template does not allow it'),
  )
}
