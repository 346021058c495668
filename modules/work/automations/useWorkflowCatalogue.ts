import { useQuery } from '@tanstack/react-query'
import type { CatalogueGroup, CatalogueItem, ContextField } from '~/packages/core/automations/catalogueItems'
import type { WorkflowNode } from '~/packages/core/automations/workflowNode'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { catalogueQuery } from './catalogueData'
import { useCatalogueWords } from '~/shared/flow/useCatalogueWords'

type Say = (english: string) => string
const sayOptions = (options: ContextField['options'], say: Say) =>
  options?.map(({ value, label }) => ({ value, label: say(label) }))

const sayGroups = (groups: CatalogueGroup[], say: Say) =>
  groups.map((group) => ({
    ...group,
    display_name: say(group.display_name),
    items: group.items.map((item): CatalogueItem => {
      const { display_name, description, context_schema, params_schema } = item
      return {
        ...item,
        display_name: say(display_name),
        description: description && say(description),
        context_schema: context_schema && {
          entity: {
            label: say(context_schema.entity.label),
            fields: context_schema.entity.fields.map((field) => ({
              ...field,
              label: say(field.label),
              options: sayOptions(field.options, say),
            })),
          },
        },
        params_schema: {
          fields: params_schema.fields?.map((field) => ({
            ...field,
            label: say(field.label),
            help: field.help && say(field.help),
            options: sayOptions(field.options, say),
          })),
        },
      }
    }),
  }))

/** What automations can be made of here, in the words of the person: that of the apps that are switched on. */
export function useWorkflowCatalogue() {
  const { apps, isAllAppsIncluded } = useModuleAccess()
  const say = useCatalogueWords()
  const query = useQuery({
    ...catalogueQuery(isAllAppsIncluded ? null : [...(apps ?? [])].toSorted((one, other) => one.localeCompare(other))),
    enabled: apps !== undefined,
  })
  const { data } = query
  const [triggerGroups, actionGroups] = [sayGroups(data?.triggers ?? [], say), sayGroups(data?.actions ?? [], say)]
  const all = [...triggerGroups, ...actionGroups].flatMap(({ items }) => items)
  const items = new Map(all.map((item) => [item.item_key, item]))
  const find = (key: string | undefined) => items.get(key ?? '')
  return {
    query,
    triggerGroups,
    actionGroups,
    find,
    /** What the trigger of an automation hands over to its steps. */
    fieldsOf: ([trigger]: WorkflowNode[]): ContextField[] =>
      find(trigger?.category)?.context_schema?.entity.fields ?? [],
    hasAI: data?.hasAI === true,
  }
}

export type WorkflowCatalogue = ReturnType<typeof useWorkflowCatalogue>
