import { Target } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { HealthBadge } from '~/modules/work/services/HealthChoice'
import { KeyResultSheet } from '~/modules/work/services/KeyResultSheet'
import { useProjectKeyResultLinks } from '~/modules/work/services/useProjectKeyResultLinks'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/** The goals that a project serves. */
export function ProjectGoals({ projectId }: { projectId: string }) {
  const { t } = useTranslation('work')
  const { links } = useProjectKeyResultLinks(projectId)
  const [openId, setOpenId] = useState<string>()
  const goals = links.flatMap(({ key_result }) => key_result ?? [])
  const [first, ...others] = goals
  if (!first) return null
  return (
    <>
      <DropdownMenu
        align="start"
        trigger={
          <Button variant="ghost" size="sm" icon={Target}>
            <span className="sr-only">{t('okrs.ofProject', 'Goals of this project')}</span>
            <span className="max-w-56 truncate max-xl:hidden">{first.objective?.title ?? first.title}</span>
            <span className="xl:hidden">{goals.length}</span>
            {others.length > 0 && <span className="max-xl:hidden">+{others.length}</span>}
          </Button>
        }
        entries={goals.map(({ id, title, health, objective }) => ({
          label: title,
          text: objective?.title,
          mark: <HealthBadge health={health} />,
          onSelect: () => setOpenId(id),
        }))}
      />
      {openId && <KeyResultSheet id={openId} onClose={() => setOpenId(undefined)} />}
    </>
  )
}
