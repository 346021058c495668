import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import { localText } from '~/packages/db/textStore'
import type { ComplianceFramework } from './compliance'

/** For whom and where somebody takes notes; null for whoever has not said so yet. */
export const notesProfileQuery = (userId: string) =>
  queryOptions({
    queryKey: ['notetaker-profile', userId],
    queryFn: async ({ signal }) => {
      const [config, settings] = await Promise.all([
        backendClient
          .from('notetaker_account_config')
          .select('*')
          .eq('user_id', userId)
          .abortSignal(signal)
          .maybeSingle()
          .throwOnError(),
        backendClient
          .from('notetaker_user_settings')
          .select('*')
          .eq('user_id', userId)
          .abortSignal(signal)
          .maybeSingle()
          .throwOnError(),
      ])
      return { config: config.data, settings: settings.data }
    },
    enabled: userId !== '',
    staleTime: 300_000,
  })

const askedKey = (userId: string) => `zorvex:notes-asked:${userId}`
/** Whoever leaves the questions open goes on without them. */
export const wasAsked = (userId: string): boolean => localText.get(askedKey(userId)) !== null
export const noteAsked = (userId: string): boolean => localText.set(askedKey(userId), 'yes')

export type ComplianceForm = {
  accountType: string
  industry: string
  country: string
  organisation: string
  license: string
  displayName: string
  frameworks: ComplianceFramework[]
}

/** The first write counts. What follows it may fail without holding anybody up. */
export async function saveComplianceProfile(userId: string, form: ComplianceForm): Promise<void> {
  const { frameworks } = form
  await backendClient
    .from('notetaker_account_config')
    .upsert(
      {
        user_id: userId,
        account_type: form.accountType,
        industry_vertical: form.industry,
        country_code: form.country,
        organization_name: form.organisation.trim() || null,
        license_number: form.license.trim() || null,
        requires_hipaa: frameworks.includes('HIPAA'),
        requires_gdpr: frameworks.includes('GDPR'),
        requires_sox: frameworks.includes('SOX'),
        requires_pipeda: frameworks.includes('PIPEDA'),
        requires_phipa: frameworks.includes('PHIPA'),
        onboarding_completed: true,
      },
      { onConflict: 'user_id' },
    )
    .throwOnError()
  const displayName = form.displayName.trim()
  await Promise.allSettled([
    // An empty field says nothing about the name that a person has everywhere else.
    displayName && backendClient.from('profiles').update({ display_name: displayName }).eq('user_id', userId),
    backendClient
      .from('notetaker_user_settings')
      .upsert({ user_id: userId, compliance_frameworks: frameworks }, { onConflict: 'user_id' }),
  ])
}
