import { Link as LinkIcon, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { LinkSection } from './LinkSection'
import { NewLinkDialog } from './NewLinkDialog'
import { useInviteLinks } from './useInviteLinks'

/** Links that can be handed to many people at once. */
export function LinksTab() {
  const { t } = useTranslation('ui-settings')
  const { links, create } = useInviteLinks()
  const [openId, setOpenId] = useState<string>()
  const [isCreating, setCreating] = useState(false)
  const newLink = (
    <Button icon={Plus} onClick={() => setCreating(true)}>
      {t('team.inviteLinks.new', 'New link')}
    </Button>
  )
  return (
    <div className="max-w-page">
      <QueryView
        query={links}
        size="panel"
        errorTitle={t('team.inviteLinks.unread', 'The links could not be loaded')}
        empty={
          <EmptyState
            icon={LinkIcon}
            title={t('team.inviteLinks.none', 'No links yet')}
            text={t('team.inviteLinks.noneText', 'Give one link to many people, and decide who can join')}
            actions={newLink}
          />
        }
      >
        {(rows) => (
          <>
            <div className="flex justify-end border-b pb-4">{newLink}</div>
            {rows.map((link) => (
              <LinkSection
                key={link.id}
                link={link}
                isOpen={link.id === openId}
                onToggle={() => setOpenId(link.id === openId ? undefined : link.id)}
              />
            ))}
          </>
        )}
      </QueryView>
      {isCreating && (
        <NewLinkDialog
          isSaving={create.isPending}
          onCreate={(link) =>
            create.mutate(link, {
              onSuccess: ({ id }) => {
                setOpenId(id)
                setCreating(false)
              },
            })
          }
          onClose={() => setCreating(false)}
        />
      )}
    </div>
  )
}
