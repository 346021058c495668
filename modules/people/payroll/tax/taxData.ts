/*
 * Reads payroll tax data of one workspace: the withholding tables, the categories they cover, and
 * the settings of a tax year. The first two read the same table under cache keys that begin alike,
 * so invalidating the shared prefix reaches both. The settings query falls back in steps, so its
 * caller gets usable values even where the workspace has stored none.
 */
import { queryOptions } from '@tanstack/react-query'
import { type PayrollTaxSettings, usualTaxSettings } from '~/packages/core/payroll/withholding'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'

export const taxTablesQuery = (workspaceId: string) =>
  backendQuery(['payroll_tax_jurisdictions', workspaceId], () =>
    backendClient
      .from('payroll_tax_jurisdictions')
      .select()
      .eq('workspace_id', workspaceId)
      .order('tax_year', { ascending: false })
      .order('country_code')
      .order('category')
      .limit(1000),
  )
export type PayTaxTable = AnswerOf<typeof taxTablesQuery>[number]

/** For which kinds of people there are tables. */
export const taxCategoriesQuery = (workspaceId: string) =>
  backendQuery(['payroll_tax_jurisdictions', workspaceId, 'categories'], () =>
    backendClient
      .from('payroll_tax_jurisdictions')
      .select('category')
      .eq('workspace_id', workspaceId)
      .order('category')
      .limit(1000),
  )

/** What is withheld in the United States beside the federal tax, in a year: by the workspace, else as the platform knows it. */
export const taxSettingsQuery = (workspaceId: string, year: number) =>
  queryOptions({
    queryKey: ['payroll_tax_settings', workspaceId, year],
    // The workspace's own row wins, then the first platform row for that year, then the built-in
    // usual settings. Failed requests throw, so an error never passes for "nothing stored".
    queryFn: async (): Promise<PayrollTaxSettings> => {
      const settings = backendClient.from('payroll_tax_settings').select().eq('workspace_id', workspaceId)
      // No row gives null here, while more than one row for the year is an error.
      const own = await settings.eq('tax_year', year).maybeSingle().throwOnError()
      if (own.data) return own.data
      const wish = { p_country_code: 'US', p_tax_year: year }
      const { data } = await backendClient.rpc('platform_payroll_tax_defaults_for', wish).throwOnError()
      return data[0] ?? usualTaxSettings
    },
    enabled: workspaceId !== '',
  })
