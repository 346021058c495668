import { Inbox } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProjectEscalationLinks } from '~/modules/work/services/useProjectEscalationLinks'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

/** Where the work of a project came from, if anybody asked for it. */
export function ProjectRequests({ projectId }: { projectId: string }) {
  const { t } = useTranslation('work')
  const { links } = useProjectEscalationLinks(projectId)
  if (links.length === 0) return null
  return (
    <DropdownMenu
      align="start"
      trigger={
        <Button variant="ghost" size="sm" icon={Inbox}>
          {links.length}
          <span className="sr-only">{t('requests.ofProject', 'Requests behind this work')}</span>
        </Button>
      }
      entries={links.map(({ request_id, request_number, title }) => ({
        label: title,
        text: request_number,
        href: `/essentials/flow/requests?request=${request_id}`,
      }))}
    />
  )
}
