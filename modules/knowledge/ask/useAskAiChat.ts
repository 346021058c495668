/*
 * Connects React to the conversation store of a workspace and user: it subscribes to the snapshot,
 * reports the screen as a viewer while mounted, and lends the store the router's navigation.
 * Without a store, callers get the empty snapshot, methods that do nothing, and `ready` false, so
 * they need no checks of their own.
 */
import { useEffect, useSyncExternalStore } from 'react'
import { useNavigate } from 'react-router'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { askStoreOf, emptySnapshot } from './AskAiSessionStore'

const nothing = async () => {}
/**
 * Kept outside the hook so that it stays the same function; a new one at each render would make
 * React subscribe again each time.
 */
const followNothing = () => () => {}
const none = {
  sendMessage: nothing,
  regenerateLast: nothing,
  editUserMessage: nothing,
  askAgain: nothing,
  setMessages: () => {},
  clearMessages: () => {},
  cancelRequest: () => {},
  loadSession: () => false,
  getSearchSessionId: () => null,
  getPersistedSessionId: () => null,
  sessionId: '',
}

/** The conversation of the person in this workspace. While a screen shows it, no notice tells of its answers. */
export function useAskAiChat() {
  const workspaceId = useWorkspaceId()
  const userId = useOmnarSession().session?.user_id ?? ''
  const store = askStoreOf(workspaceId, userId)
  const navigate = useNavigate()
  const snapshot = useSyncExternalStore(store?.subscribe ?? followNothing, store?.getSnapshot ?? (() => emptySnapshot))
  useEffect(() => {
    if (!store) return
    store.addViewer()
    // Handed over detached from the store, like the methods taken out below, so none of them may
    // rely on `this`.
    return store.removeViewer
  }, [store])
  useEffect(() => {
    store?.openBy((address) => void navigate(address))
  }, [store, navigate])
  const { sendMessage, regenerateLast, editUserMessage, askAgain, setMessages, clearMessages } = store ?? none
  const { cancelRequest, loadSession, getSearchSessionId, getPersistedSessionId, sessionId } = store ?? none
  return {
    ...snapshot,
    sendMessage,
    regenerateLast,
    editUserMessage,
    askAgain,
    setMessages,
    clearMessages,
    cancelRequest,
    loadSession,
    getSearchSessionId,
    getPersistedSessionId,
    sessionId,
    ready: store !== undefined,
  }
}
