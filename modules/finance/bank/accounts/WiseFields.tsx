import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import type { WiseControl } from './useWiseAccount'

/** The key, then whose money it is and in which currency. */
export function WiseFields({ wise }: { wise: WiseControl }) {
  const { t } = useTranslation('bank')
  const { form, problem, isActive, profiles = [], isFetching, change, choose, fetch } = wise
  const profile = profiles.find(({ id }) => id === form.profileId)
  const problemOf = (field: string) => (problem?.field === field ? problem.text : undefined)
  return (
    <div className="grid gap-4">
      <TextField
        type="password"
        autoComplete="off"
        label={t('wise.key', 'Wise API key')}
        help={
          isActive
            ? t('wise.keyThere', 'Leave it empty to use the key that your workspace has')
            : t('wise.keyHelp', 'You make it at Wise, under Settings and API tokens')
        }
        value={form.apiKey}
        onChange={(apiKey) => change({ apiKey })}
        problem={problemOf('apiKey')}
      />
      <div>
        <Button loading={isFetching} onClick={fetch}>
          {t('wise.fetch', 'Fetch accounts')}
        </Button>
        {problemOf('profileId') && (
          <p role="alert" className="mt-2 text-xs text-red-text">
            {problemOf('profileId')}
          </p>
        )}
      </div>
      {profiles.length > 0 && (
        <div className="grid gap-4 sm:grid-cols-2">
          <Select
            label={t('wise.profile', 'Profile')}
            placeholder={t('wise.choose', 'Choose a profile')}
            options={profiles.map(({ id, name }) => ({ value: id, label: name }))}
            value={form.profileId}
            onChange={(id) => choose(profiles.find((one) => one.id === id))}
          />
          {profile && (
            <Select
              label={t('account.currency', 'Currency')}
              options={profile.currencies.map((code) => ({ value: code, label: code }))}
              value={form.currency}
              onChange={(currency) => change({ currency })}
            />
          )}
          <TextField
            required
            label={t('account.name', 'Account name')}
            autoComplete="off"
            value={form.name}
            onChange={(name) => change({ name })}
            problem={problemOf('name')}
          />
        </div>
      )}
    </div>
  )
}
