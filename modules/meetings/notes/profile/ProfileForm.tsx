import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { browserCountry, countryOptions } from '~/packages/core/countries'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { Button } from '~/shared/ui/Button'
import { Combobox } from '~/shared/ui/Combobox'
import { Problem } from '~/shared/ui/Problem'
import { Select } from '~/shared/ui/Select'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tag } from '~/shared/ui/Tag'
import { TextField } from '~/shared/ui/TextField'
import { complianceFrameworksFor, nameFromEmail } from './compliance'
import { type ComplianceForm, notesProfileQuery, saveComplianceProfile } from './profileData'

type Props = { action: string; onSaved: () => void }
type Known = Omit<ComplianceForm, 'frameworks'>

/** A few questions about work and country, and the rules that follow from the answers. */
export function ProfileForm(props: Props) {
  const userId = useUserId()
  const { profile, isLoading } = useProfile(userId)
  const { user } = useAuthUser()
  const notes = useQuery(notesProfileQuery(userId))
  const { currentWorkspace } = useCurrentWorkspace()
  if (isLoading) return <Skeleton rows={6} />
  if (!notes.data)
    return (
      <QueryView query={notes} skeleton={<Skeleton rows={6} />}>
        {() => null}
      </QueryView>
    )
  const { config } = notes.data
  const known: Known = {
    accountType: config?.account_type ?? 'business',
    industry: config?.industry_vertical ?? 'general',
    country: config?.country_code ?? countryOfWorkspace(currentWorkspace) ?? (browserCountry() || 'NO'),
    organisation: config?.organization_name ?? currentWorkspace?.name ?? '',
    license: config?.license_number ?? '',
    displayName: profile?.display_name ?? nameFromEmail(user?.email ?? ''),
  }
  return <Questions {...props} known={known} userId={userId} />
}

function Questions({ action, onSaved, known, userId }: Props & { known: Known; userId: string }) {
  const { t, i18n } = useTranslation('notes')
  const queryClient = useQueryClient()
  const [form, setForm] = useState(known)
  const set = (part: Partial<Known>) => setForm({ ...form, ...part })
  const { accountType, industry, country } = form
  const frameworks = complianceFrameworksFor(country, accountType, industry)
  const save = useMutation({
    mutationFn: () => saveComplianceProfile(userId, { ...form, frameworks }),
    async onSuccess() {
      await Promise.all(
        [['notetaker-profile'], ['notetaker-consent'], ['profile']].map((queryKey) =>
          queryClient.invalidateQueries({ queryKey }),
        ),
      )
      onSaved()
    },
    onError: (error) => console.warn('Onboarding error:', error),
    meta: { tellsFailure: true },
  })
  const needsLicense = accountType === 'healthcare' || accountType === 'legal'
  return (
    <form
      className="grid gap-5"
      onSubmit={(event) => {
        event.preventDefault()
        save.mutate()
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          label={t('profile.work', 'What you do')}
          value={accountType}
          onChange={(value) => set({ accountType: value })}
          options={[
            { value: 'business', label: t('profile.business', 'Business') },
            { value: 'healthcare', label: t('profile.healthcare', 'Healthcare') },
            { value: 'legal', label: t('profile.legal', 'Law') },
            { value: 'education', label: t('profile.education', 'Education') },
            { value: 'personal', label: t('profile.personal', 'For myself') },
          ]}
        />
        <Select
          label={t('profile.industry', 'Your talks are mostly about')}
          value={industry}
          onChange={(value) => set({ industry: value })}
          options={[
            { value: 'general', label: t('profile.general', 'All sorts of things') },
            { value: 'sales', label: t('profile.sales', 'Sales') },
            { value: 'hr', label: t('profile.hr', 'People') },
            { value: 'financial', label: t('profile.financial', 'Finance') },
            { value: 'medical_general', label: t('profile.medical', 'Health') },
            { value: 'legal_corporate', label: t('profile.law', 'Legal matters') },
            { value: 'education', label: t('profile.teaching', 'Teaching') },
          ]}
        />
        <Combobox
          label={t('profile.country', 'Country')}
          value={country}
          onChange={(value) => value && set({ country: value })}
          options={countryOptions(i18n.language)}
        />
        <TextField
          label={t('profile.organisation', 'Organization')}
          autoComplete="organization"
          maxLength={200}
          value={form.organisation}
          onChange={(organisation) => set({ organisation })}
        />
        <TextField
          label={t('profile.name', 'Your name')}
          autoComplete="name"
          maxLength={120}
          value={form.displayName}
          onChange={(displayName) => set({ displayName })}
        />
        {needsLicense && (
          <TextField
            label={t('profile.license', 'License number')}
            maxLength={80}
            value={form.license}
            onChange={(license) => set({ license })}
          />
        )}
      </div>
      <output className="flex flex-wrap items-center gap-2 rounded-md bg-muted px-3 py-2.5 text-sm">
        {frameworks.length > 0 ? (
          <>
            {t('profile.rules', 'These rules apply to your recordings:')}
            {frameworks.map((name) => (
              <Tag key={name} color="blue">
                {name}
              </Tag>
            ))}
          </>
        ) : (
          t(
            'profile.noRules',
            'None of the rules that we know applies there. Ask everybody all the same before you record.',
          )
        )}
      </output>
      {save.isError && <Problem>{t('profile.failed', 'Failed to save settings. Please try again.')}</Problem>}
      <div>
        <Button type="submit" variant="primary" loading={save.isPending}>
          {action}
        </Button>
      </div>
    </form>
  )
}
