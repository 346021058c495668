import { useMutation, useQueryClient } from '@tanstack/react-query'
import { companionsQuery, type CompanionApp } from '~/modules/operators/companions/companionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { PasswordField } from '~/shared/ui/PasswordField'

/** Takes the address of an app's database in. It is sealed at once, and nobody reads it again. */
export function ConnectForm({ app }: { app: CompanionApp }) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const form = useForm({ address: '' }, ({ address }) => ({
    address:
      !/^postgres(ql)?:\/\//.test(address.trim()) &&
      t('apps.noAddress', 'Enter an address that begins with postgres://'),
  }))
  const connect = useMutation({
    mutationFn: () =>
      callFunction('app-mapping', { operation: 'connect', app_slug: app.slug, address: form.values.address.trim() }),
    meta: {
      failureTitle: t('apps.notReached', 'The database could not be reached. Check the address, then try again.'),
    },
    onSuccess: () => {
      form.reset()
      return queryClient.invalidateQueries(companionsQuery)
    },
  })
  const send = () => {
    if (form.check()) connect.mutate()
  }
  return (
    <form action={send} className="grid gap-4">
      <p className="text-sm text-muted-foreground">
        {t(
          'apps.connectText',
          'This app keeps its data in a PostgreSQL database of its own. The address is stored encrypted, and nobody can read it again.',
        )}
      </p>
      <PasswordField
        label={t('apps.address', 'Database address')}
        placeholder="postgres://name:password@host/app"
        {...form.field('address')}
        autoComplete="new-password"
      />
      <span>
        <Button type="submit" variant="primary" loading={connect.isPending}>
          {t('apps.connect', 'Connect')}
        </Button>
      </span>
    </form>
  )
}
