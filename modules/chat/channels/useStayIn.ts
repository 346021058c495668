import { useChatHost } from '~/modules/chat/hosts/chatHost'
import { useChatWorkspaceScope } from '~/modules/chat/hosts/chatWorkspace'

/** Takes the chat to another workspace, or back to that of the page. */
export function useStayIn() {
  const { open } = useChatHost()
  const scope = useChatWorkspaceScope()
  const stayIn = (workspaceId: string) => {
    scope.setChatWorkspaceId(workspaceId)
    void open({}, { replace: true })
  }
  return { ...scope, stayIn }
}
