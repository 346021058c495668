import type { PermissionMap } from './atomicPermission'
import type { DesignMetadata } from '~/shared/drawing/stored/design'

export const wholeRules = 'element_permissions'
const prefix = `${wholeRules} `

type Fields = { [field: string]: unknown }

/** With a field for the rules of each element, so that two people can set those of different ones at once. */
export function singleRules({ element_permissions, ...others }: DesignMetadata): Fields {
  const single = Object.entries(element_permissions ?? {}).map(([id, rules]) => [prefix + id, rules])
  return { ...others, ...Object.fromEntries(single) }
}

/** The same as designs keep it. */
export function togetherAgain(fields: Fields): DesignMetadata {
  const others: DesignMetadata = {}
  const rules: DesignMetadata['element_permissions'] = { ...(fields[wholeRules] as object | undefined) }
  for (const [field, value] of Object.entries(fields)) {
    if (field === wholeRules || value === undefined) continue
    if (field.startsWith(prefix)) rules[field.slice(prefix.length)] = value as PermissionMap
    else others[field] = value
  }
  return Object.keys(rules).length > 0 ? { ...others, element_permissions: rules } : others
}
