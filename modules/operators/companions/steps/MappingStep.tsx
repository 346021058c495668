import { useMutation, useQueryClient } from '@tanstack/react-query'
import { companionsQuery } from '~/modules/operators/companions/companionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { statusOf, WorkStep } from './WorkStep'

type Props = { slug: string; isOpen: boolean; isDone: boolean }

/** Finds the people and workspaces of the app on the platform. */
export function MappingStep({ slug, isOpen, isDone }: Props) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const build = useMutation({
    mutationFn: () => callFunction('app-mapping', { operation: 'build-mapping', app_slug: slug }, 'mapping'),
    meta: { failureTitle: t('apps.notMapped', 'People and workspaces could not be mapped') },
    onSuccess: ({ user_mappings, workspace_mappings }) => {
      showToast({
        title: t('apps.mapped', 'Built mapping: {{users}} users, {{workspaces}} workspaces', {
          users: user_mappings.length,
          workspaces: workspace_mappings.length,
        }),
      })
      return queryClient.invalidateQueries(companionsQuery)
    },
  })
  const { data } = build
  return (
    <WorkStep
      step={2}
      label={t('apps.map', 'Map people and workspaces')}
      text={t('apps.mapText', 'People are matched by their confirmed email address, workspaces by their name.')}
      status={statusOf(isOpen, isDone)}
    >
      <span>
        <Button loading={build.isPending} onClick={() => build.mutate()}>
          {isDone ? t('apps.mapAgain', 'Map again') : t('apps.mapNow', 'Map')}
        </Button>
      </span>
      {data && (
        <>
          <p>
            {t('apps.mappedOf', '{{mapped}} of {{total}} people are on the platform.', {
              mapped: data.user_mappings.length,
              total: data.total_users,
            })}
          </p>
          <ul className="max-h-60 overflow-y-auto text-muted-foreground">
            {[...data.user_mappings, ...data.workspace_mappings].map(({ platform_id, name }) => (
              <li key={platform_id}>{name}</li>
            ))}
          </ul>
        </>
      )}
    </WorkStep>
  )
}
