import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import type { HandingOut } from '~/shared/drawing/permissions/templateGate'
import type { ProjectForm } from '~/shared/nav/feature'

type Rules = { [key: string]: unknown } | null | undefined

/** Whether a template lets its projects leave in this form. */
export function opensForm(rules: Rules, { id, names = [id] }: Pick<ProjectForm, 'id' | 'names'>): boolean {
  const formats: unknown[] = Array.isArray(rules?.formats) ? rules.formats : []
  return formats.length === 0 || names.some((name) => formats.includes(name))
}

/**
 * Asked before a file of a project is written here. The server knows what its template says by now, and who has agreed; what
 * refuses it is thrown.
 */
export async function askToHandOut(
  project: string,
  act: HandingOut,
  form?: Pick<ProjectForm, 'id' | 'names'>,
): Promise<void> {
  const forms = form && (form.names ?? [form.id])
  const { data } = await backendClient.rpc('may_hand_out', { project, act, ...(forms && { forms }) }).throwOnError()
  if (!data) throw refusal(translations.t('projects:notLetOut', 'Its template does not allow it'))
}
