import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { UserPlus, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { deleteRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'

const testersQuery = backendQuery(['coach-admin', 'testers'], () => backendClient.rpc('glinto_testers'))

/** Who tries the coach out, and sees what their device can do. */
export function Testers() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const [email, setEmail] = useState('')
  const refresh = () => queryClient.invalidateQueries({ queryKey: testersQuery.queryKey })
  const add = useMutation({
    mutationFn: async () => {
      await backendClient.rpc('name_glinto_tester', { p_email: email }).throwOnError()
    },
    meta: { failureTitle: t('coach.notNamed', 'The tester could not be added') },
    onSuccess: () => {
      setEmail('')
      return refresh()
    },
  })
  const remove = useMutation({
    mutationFn: (id: string) => deleteRow('glinto_user_roles', id),
    meta: { failureTitle: t('coach.notRemoved', 'The tester could not be removed') },
    onSuccess: refresh,
  })
  return (
    <FormSection
      columns={1}
      title={t('coach.testers', 'Testers')}
      text={t('coach.testersText', 'They find diagnostics under Short videos › Me › App Settings')}
    >
      <form action={() => add.mutate()} className="flex items-end gap-2">
        <TextField label={t('coach.email', 'Email')} type="email" required value={email} onChange={setEmail} />
        <Button type="submit" icon={UserPlus} loading={add.isPending} disabled={!email.trim()}>
          {t('coach.name', 'Add tester')}
        </Button>
      </form>
      <QueryView query={useQuery(testersQuery)} size="panel" empty={<span />}>
        {(testers) => (
          <ul className="divide-y border-y text-sm">
            {testers.map(({ id, name, email: address }) => (
              <li key={id} className="flex min-h-10 items-center gap-3">
                <span className="min-w-0 flex-1 truncate">
                  {name} <span className="text-muted-foreground">{address}</span>
                </span>
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('coach.remove', 'Remove {{name}}', { name })}
                  loading={remove.isPending}
                  onClick={() => remove.mutate(id)}
                />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}
