import type { Sql } from '~/backend/server/database/database'
import type { ContextField, ParamField } from '~/packages/core/automations/catalogueItems'
import type { AssigneeRule, AutomationStep } from '~/packages/core/automations/workflowNode'

/** A kind of record that triggers hand over. */
export type AutomationRecord = {
  /** As events name it: "deal". */
  kind: string
  label: string
  /** Without the kind before them: "name" becomes `{{deal.name}}`. */
  fields: ContextField[]
  /** What tells somebody of it who has to decide: the field that names it, and those that are worth knowing. */
  told: { name: string; facts: string[] }
  /** Reads these fields of the record $1, under the rights of whoever the automation acts for. */
  read: string
}

export type AutomationTrigger = {
  name: string
  text?: string
  icon?: string
  record?: AutomationRecord
  /** Facts that only the event knows, for triggers that pages fire. Others start nothing from what a page says. */
  facts?: ContextField[]
  /** The act waits for an approval, and nothing else can follow. */
  guards?: boolean
}

/** What an action works with. */
export type ActionCall = {
  /** The database under the rights of whoever the automation acts for. */
  sql: Sql
  workspaceId: string
  personId: string
  automation: string
  /** A setting with the values of the record in it. */
  text: (setting: string) => string
  number: (setting: string) => number | undefined
  /** Whom the setting "assign_to" names, and the members that this means. */
  pool: { rule: AssigneeRule; people: string[] }[]
  /** What the trigger handed over: `deal.name`. */
  values: Record<string, unknown>
  /** The record that it began with. */
  record?: { kind: string; id: string }
  /** What is known of records of its kind. */
  recordKind?: AutomationRecord
  /** Where people open the application. */
  address: string
}

export type ActionOutcome = {
  /** What it made or changed, for the list of runs. */
  record?: { kind: string; id: string }
  /** What only the backend itself may do. It stands together with the rest, or not at all. */
  afterwards?: (sql: Sql) => Promise<unknown>
}

export type AutomationAction = {
  name: string
  text?: string
  icon?: string
  /** The kind of record that the trigger has to hand over. */
  needs?: string
  settings: ParamField[]
  run: (call: ActionCall) => Promise<ActionOutcome | undefined>
}

/** An automation that people only have to switch on. */
export type AutomationTemplate = { name: string; text: string; steps: Omit<AutomationStep, 'id'>[] }

export type AutomationApp = {
  name: string
  /** The name of a Lucide icon. */
  icon: string
  order: number
  /** The app of the workspace that has to be on. */
  app?: string
  /** By the rest of their key: "deal.created" in `sales.ts` is "sales.deal.created". */
  triggers?: Record<string, AutomationTrigger>
  actions?: Record<string, AutomationAction>
  templates?: AutomationTemplate[]
}

/** The default export of a file in `backend/automations/`: what one app offers to automations. */
export const automationApp = (app: AutomationApp): AutomationApp => app

/** Thrown by an action, it says to people why the run ends there. */
export class AutomationProblem extends Error {}
