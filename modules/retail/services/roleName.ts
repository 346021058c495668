import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

/** What a new venue calls its roles. */
const usual: Record<string, Text | undefined> = {
  manager: text('retail:role.manager', 'Manager'),
  supervisor: text('retail:role.supervisor', 'Supervisor'),
  bartender: text('retail:role.bartender', 'Bartender'),
  server: text('retail:role.server', 'Server'),
  chef: text('retail:role.chef', 'Chef'),
}

/** A role in the language of the reader. What people have named themselves stays. */
export function roleName({ name, display_name }: { name: string; display_name: string }, t: Translate): string {
  const known = usual[name]
  return known?.english === display_name ? t(known.key, known.english) : display_name
}
