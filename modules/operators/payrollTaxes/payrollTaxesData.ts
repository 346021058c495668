/*
 * Reads the tax tables and the American rates from the database, newest year first within a
 * country, under keys that share their first part.
 */
import { backendClient } from '~/packages/db/backendClient'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendQuery } from '~/packages/db/backendQuery'

/** All tables, those that are not offered yet or any more among them. */
export const taxTablesQuery = () =>
  backendQuery(['platform-tax', 'tables'], () =>
    backendClient
      .from('platform_tax_jurisdictions')
      .select()
      .order('country_code')
      .order('tax_year', { ascending: false })
      .order('category')
      .limit(1000),
  )
/**
 * Derived from the query, so narrowing its select also narrows what the screen and the dialog may
 * read.
 */
export type PlatformTaxTable = AnswerOf<typeof taxTablesQuery>[number]

/**
 * Other countries and regions in the same table are left out here.
 */
export const americanRatesQuery = () =>
  backendQuery(['platform-tax', 'rates'], () =>
    backendClient
      .from('platform_payroll_tax_defaults')
      .select()
      .eq('country_code', 'US')
      .eq('region_code', 'default')
      .order('tax_year', { ascending: false })
      .limit(100),
  )
export type PlatformRates = AnswerOf<typeof americanRatesQuery>[number]
