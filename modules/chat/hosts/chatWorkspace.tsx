import { type ComponentType, useEffect, useSyncExternalStore } from 'react'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useQuery } from '@tanstack/react-query'
import { OtherWorkspace, useMainWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { myMembershipsQuery } from '~/packages/core/workspace/workspacesData'
import { localText, readJson } from '~/packages/db/textStore'

import { forgetVisits } from './useChatNavigationHistory'

/** Where the chat stays, and from which workspace it was sent there. */
type Stay = { chat: string; main: string }

const key = 'zorvex:chat-workspace'
const listeners = new Set<() => void>()
let stay = readJson<Stay>(localText.get(key))

function keep(next: Stay | undefined): void {
  stay = next
  forgetVisits()
  if (next) localText.set(key, JSON.stringify(next))
  else localText.remove(key)
  listeners.forEach((listener) => listener())
}

const follow = (listener: () => void) => {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

/** The workspace of the chat, which may stay in one while the rest works in another. Switching there brings it back. */
export function useChatWorkspaceScope() {
  const main = useMainWorkspaceId()
  const userId = useUserId()
  const chosen = useSyncExternalStore(follow, () => stay)
  const { data: memberships } = useQuery({ ...myMembershipsQuery(userId), enabled: userId !== '' })
  const isOwn = memberships?.some(({ workspace_id }) => workspace_id === chosen?.chat) ?? false
  const isDetached = chosen !== undefined && chosen.main === main && chosen.chat !== main && isOwn
  const hasMoved = chosen !== undefined && main !== '' && chosen.main !== main
  useEffect(() => {
    if (hasMoved) keep(undefined)
  }, [hasMoved])
  return {
    isDetached,
    chatWorkspaceId: isDetached ? chosen.chat : main,
    setChatWorkspaceId: (id: string) => keep(id === main ? undefined : { chat: id, main }),
    workspaces: memberships?.map(({ workspace }) => workspace) ?? [],
    mainWorkspace: memberships?.find(({ workspace_id }) => workspace_id === main)?.workspace,
  }
}

/** Draws a part of the chat in the workspace in which the chat is. */
export function inChatWorkspace<Props extends object>(Part: ComponentType<Props>) {
  return function PartOfChat(props: Props) {
    const { isDetached, chatWorkspaceId } = useChatWorkspaceScope()
    return (
      <OtherWorkspace value={isDetached ? chatWorkspaceId : ''}>
        <Part key={chatWorkspaceId} {...props} />
      </OtherWorkspace>
    )
  }
}
