/*
 * Holds the two menus above the list of conversations and the dialogs that they open. Most entries
 * only set one shared state, and the matching dialog is rendered from it until it calls close.
 * Changing the workspace and choosing the view leave that state alone and go through useStayIn and
 * showChatDialog.
 */
import { ArrowLeftRight, Columns2, Ellipsis, FileText, Hash, MessageSquare, Plus, Search } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { FilesSheet } from '~/modules/chat/files/FilesSheet'
import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { showChatDialog } from '~/modules/chat/page/chatDialog'
import { BrowseChannels } from './BrowseChannels'
import { NewChannelDialog } from './NewChannelDialog'
import { NewMessageDialog } from './NewMessageDialog'
import { useStayIn } from './useStayIn'

/**
 * One value for all four, so two of these dialogs are never open together.
 */
type Opened = 'message' | 'channel' | 'browse' | 'files'

/** What one begins or looks for from the list of conversations. */
export function ListMenu() {
  const { t } = useTranslation('chat')
  const { isDock } = useChatHost()
  const { chatWorkspaceId, workspaces, stayIn } = useStayIn()
  // A dialog is mounted only while its name stands here. Closing it throws away what was typed,
  // and the next opening starts afresh; NewChannelDialog relies on this for a new id each time.
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  return (
    <>
      <DropdownMenu
        align="end"
        trigger={<IconButton icon={Plus} label={t('begin', 'New')} />}
        entries={[
          { label: t('dm.title', 'New Message'), icon: MessageSquare, onSelect: () => setOpened('message') },
          { label: t('newChannel', 'New Channel'), icon: Hash, onSelect: () => setOpened('channel') },
        ]}
      />
      <DropdownMenu
        align="end"
        trigger={<IconButton icon={Ellipsis} label={t('more', 'More')} />}
        entries={[
          { label: t('allChannels', 'All channels'), icon: Search, onSelect: () => setOpened('browse') },
          { label: t('files', 'Files'), icon: FileText, onSelect: () => setOpened('files') },
          'line',
          workspaces.length > 1 && {
            label: t('chatWorkspace', 'Chat in another workspace'),
            icon: ArrowLeftRight,
            entries: workspaces.map(({ id, name }) => ({
              label: name,
              checked: id === chatWorkspaceId,
              // The submenu exists only with more than one workspace, and the check marks the one
              // that the chat is in now, which need not be that of the page.
              onSelect: () => stayIn(id),
            })),
          },
          !isDock && {
            label: t('chooseView', 'Full or simple chat'),
            icon: Columns2,
            // Left out in the dock. This dialog is not among those rendered below, so it needs no
            // entry in Opened.
            onSelect: () => showChatDialog('experience'),
          },
        ]}
      />
      {opened === 'message' && <NewMessageDialog onClose={close} />}
      {opened === 'channel' && <NewChannelDialog onClose={close} />}
      {opened === 'browse' && <BrowseChannels onClose={close} />}
      {opened === 'files' && <FilesSheet onClose={close} />}
    </>
  )
}
