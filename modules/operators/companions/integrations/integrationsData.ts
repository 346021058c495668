/*
 * Reads the integrations and their countries, and turns a row into form values and back. `formOf`
 * fills every gap so that the inputs have a value, and `saveIntegration` undoes this before it
 * writes. The wizard configuration travels through the form as JSON text and is parsed again
 * before the first write.
 */
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { changeRow } from '~/shared/records/changeRow'
import { readConfig, writeConfig } from './wizardConfig'

/**
 * Rows that share a `display_order` are sorted by name.
 */
export const integrationsQuery = () =>
  backendQuery(['integration-registry'], () =>
    backendClient.from('integration_registry').select().order('display_order').order('name'),
  )
export type Integration = AnswerOf<typeof integrationsQuery>[number]

/**
 * Only enabled regions are read, so a country that is switched off counts as not chosen.
 */
export const integrationCountriesQuery = () =>
  backendQuery(['integration-registry', 'countries'], () =>
    backendClient.from('platform_integration_regions').select('integration_key, country_code').eq('is_enabled', true),
  )

/**
 * Empty text stands for a missing value here, since no field may be null.
 */
export type IntegrationForm = {
  key: string
  name: string
  category: string
  icon: string
  description: string
  oauth_function: string
  docs_url: string
  service_name: string
  is_default: boolean
  is_enabled: boolean
  wizard_config_json: string
  /** Where it is offered; everywhere without any. */
  countries: string[]
}

/** What stands in the form for a row, or for a new one. */
export const formOf = (row: Integration | undefined, countries: string[]): IntegrationForm => ({
  countries,
  key: row?.key ?? '',
  name: row?.name ?? '',
  category: row?.category ?? 'Other Integrations',
  icon: row?.icon ?? '',
  description: row?.description ?? '',
  oauth_function: row?.oauth_function ?? '',
  docs_url: row?.docs_url ?? '',
  service_name: row?.service_name ?? '',
  is_default: row?.is_default ?? false,
  is_enabled: row?.is_enabled ?? true,
  wizard_config_json: writeConfig(row?.wizard_config ?? null),
})

/** Stores a row, or adds it at the end of the list. */
export async function saveIntegration(id: string | undefined, form: IntegrationForm, listed: Integration[]) {
  const { wizard_config_json, countries, ...fields } = form
  // Null means the text was blank and is stored as such; undefined means it could not be read as
  // an object. The check stands before any write, so bad text leaves the row and its countries
  // untouched.
  const wizard_config = readConfig(wizard_config_json)
  if (wizard_config === undefined) throw new Error('Invalid JSON in wizard config')
  const row = {
    ...fields,
    description: fields.description || null,
    oauth_function: fields.oauth_function || null,
    docs_url: fields.docs_url || null,
    service_name: fields.service_name || null,
    wizard_config,
  }
  // Orders 3 and 7 give 8, and an empty list gives 1, because the 0 keeps `Math.max` from
  // returning minus infinity. Only an insert uses the number: a changed row keeps its place.
  const display_order = 1 + Math.max(0, ...listed.map((one) => one.display_order))
  if (id) await changeRow('integration_registry', id, row)
  else
    await backendClient
      .from('integration_registry')
      .insert({ ...row, display_order })
      .throwOnError()
  // The countries hang on the key, not on the id, and are written after the row for new and
  // changed rows alike.
  await backendClient.rpc('set_integration_countries', { p_key: fields.key, p_countries: countries }).throwOnError()
}
