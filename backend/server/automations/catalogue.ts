import { service, type Database } from '~/backend/server/database/database'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { guardedEntity } from '~/packages/core/automations/catalogueItems'
import type { AutomationAction, AutomationApp, AutomationTrigger } from './automationApp'

export type Catalogue = {
  triggers: Map<string, AutomationTrigger>
  actions: Map<string, AutomationAction>
}

/** What all apps offer, by key. */
export function catalogueOf(apps: Map<string, AutomationApp>): Catalogue {
  const triggers = [...apps].flatMap(([app, { triggers: offered = {} }]) =>
    Object.entries(offered).map(([name, trigger]) => [`${app}.${name}`, trigger] as const),
  )
  return {
    triggers: new Map(triggers),
    actions: new Map([...apps.values()].flatMap(({ actions = {} }) => Object.entries(actions))),
  }
}

/** Known whatever an automation begins with. */
const always: ContextField[] = [{ key: 'today', label: 'Today', type: 'date' }]

/** What the texts of an automation know, by the names that they use. */
export function fieldsOf({ record, facts = [] }: AutomationTrigger): ContextField[] {
  const own = record?.fields.map((field) => ({ ...field, key: `${record.kind}.${field.key}` })) ?? []
  const actor = record ? [{ key: 'person.name', label: 'Who did it', type: 'text' }] : []
  return [...own, ...facts, ...actor, ...always]
}

/** Writes what the files offer into the tables that pages read, and takes away what is no longer there. */
export async function fillCatalogue(database: Database, apps: Map<string, AutomationApp>): Promise<void> {
  const known = [...apps].toSorted(([, one], [, other]) => one.order - other.order)
  const integrations = known.map(([app_key, { name, icon, order, app }]) => ({
    app_key,
    display_name: name,
    icon,
    order_index: order,
    app_id: app,
  }))
  const items = known.flatMap(([app_key, { triggers = {}, actions = {} }]) => [
    ...Object.entries(triggers).map(([name, trigger], order_index) => ({
      item_key: `${app_key}.${name}`,
      item_type: 'trigger',
      app_key,
      order_index,
      display_name: trigger.name,
      description: trigger.text,
      icon: trigger.icon,
      entity_type: trigger.guards ? guardedEntity : trigger.record?.kind,
      params_schema: {},
      context_schema: {
        entity: { label: trigger.record?.label ?? '', fields: trigger.guards ? [] : fieldsOf(trigger) },
      },
    })),
    ...Object.entries(actions).map(([item_key, action], order_index) => ({
      item_key,
      item_type: 'action',
      app_key,
      order_index,
      display_name: action.name,
      description: action.text,
      icon: action.icon,
      entity_type: action.needs,
      params_schema: { fields: action.settings },
      context_schema: null,
    })),
  ])
  const templates = known.flatMap(([app_key, { templates: offered = [] }]) =>
    offered.map(({ name, text, steps }, order_index) => ({
      app_key,
      order_index,
      name,
      description: text,
      steps: steps.map((step, place) => ({ id: `s${place}`, ...step })),
    })),
  )
  await database.transaction(service, async (sql) => {
    await sql.query(
      `insert into flow_workflow_integrations (app_key, display_name, icon, order_index, app_id)
       select app_key, display_name, icon, order_index, app_id from json_populate_recordset(null::flow_workflow_integrations, $1)
       on conflict (app_key) do update set display_name = excluded.display_name, icon = excluded.icon,
         order_index = excluded.order_index, app_id = excluded.app_id`,
      [JSON.stringify(integrations)],
    )
    await sql.query(
      `insert into flow_workflow_catalogue (item_key, item_type, app_key, order_index, display_name, description, icon, entity_type,
         params_schema, context_schema)
       select item_key, item_type, app_key, order_index, display_name, description, icon, entity_type, params_schema, context_schema
       from json_populate_recordset(null::flow_workflow_catalogue, $1)
       on conflict (item_key) do update set item_type = excluded.item_type, app_key = excluded.app_key,
         order_index = excluded.order_index, display_name = excluded.display_name, description = excluded.description,
         icon = excluded.icon, entity_type = excluded.entity_type, params_schema = excluded.params_schema,
         context_schema = excluded.context_schema`,
      [JSON.stringify(items)],
    )
    // The same name of the same app stays the same one, as automations remember where they come from.
    await sql.query(
      `insert into flow_automation_templates (id, app_key, order_index, name, description, steps)
       select md5(app_key || ' ' || name)::uuid, app_key, order_index, name, description, steps
       from json_populate_recordset(null::flow_automation_templates, $1)
       on conflict (id) do update set order_index = excluded.order_index, description = excluded.description, steps = excluded.steps`,
      [JSON.stringify(templates)],
    )
    await sql.query('delete from flow_workflow_catalogue where item_key <> all ($1)', [
      items.map(({ item_key }) => item_key),
    ])
    await sql.query(
      'delete from flow_automation_templates where (app_key, name) not in (select * from unnest($1::text[], $2::text[]))',
      [templates.map(({ app_key }) => app_key), templates.map(({ name }) => name)],
    )
    await sql.query('delete from flow_workflow_integrations where app_key <> all ($1)', [[...apps.keys()]])
  })
}
