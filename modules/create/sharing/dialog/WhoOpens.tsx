import { useOpenForTeam } from '~/modules/create/services/projects/projectOwner'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { RadioGroup } from '~/shared/ui/RadioGroup'

type Project = { created_by: string | null; is_for_team: boolean | null; folder: string | null }
type Props = {
  id: string
  project: Project
  /** Whose it is, while they are here. */
  owner?: string
}

/** Who opens a project without being invited. Its author chooses that; in a folder the folder says it. */
export function WhoOpens({ id, project, owner }: Props) {
  const { t } = useTranslation('sharing')
  const isOwn = useUserId() === project.created_by
  const { isAdmin } = useUserRole()
  const open = useOpenForTeam()
  const words = 'text-sm text-muted-foreground empty:hidden'
  if (project.folder)
    return (
      <p className={words}>
        {t('whoOpens.folder', 'Whoever opens the folder “{{folder}}” can open it too.', { folder: project.folder })}
      </p>
    )
  // Where its author has left, administrators decide in their place.
  if (!isOwn && (owner || !isAdmin))
    return (
      <p className={words}>
        {project.is_for_team
          ? t('share.others', 'Everybody in your workspace who works in Create can open it too.')
          : owner && t('whoOpens.owner', 'Only {{name}} and the people here can open it.', { name: owner })}
      </p>
    )
  const isForTeam = open.isPending ? open.variables.isForTeam : project.is_for_team
  return (
    <RadioGroup
      label={t('whoOpens.label', 'Who can open it')}
      value={isForTeam ? 'team' : 'own'}
      disabled={open.isPending}
      onChange={(next) => open.mutate({ id, isForTeam: next === 'team' })}
      options={[
        { value: 'own', label: t('whoOpens.own', 'Only you and people you invite') },
        {
          value: 'team',
          label: t('audience.team', 'My team'),
          note: t('whoOpens.team', 'Everybody in your workspace who works in Create'),
        },
      ]}
    />
  )
}
