import { useMutation } from '@tanstack/react-query'
import { useWorkspaceRefresh } from '~/modules/operators/workspaces/useWorkspaceActions'
import { backendClient } from '~/packages/db/backendClient'
import { refusal } from '~/packages/db/backendError'
import { jsonObject } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'

type Words = { failed: string; done: (value: string | boolean) => string }

/** Changes one setting of a workspace at once. It counts as saved when the answer says so, and shows meanwhile. */
export function useSettingChange(workspaceId: string, name: string, { failed, done }: Words) {
  const refresh = useWorkspaceRefresh()
  const { mutate, isPending, variables } = useMutation({
    mutationFn: async (value: string | boolean) => {
      const wish = { p_workspace_id: workspaceId, p_patch: { [name]: value } }
      const { data } = await backendClient.rpc('patch_workspace_settings', wish).throwOnError()
      if (jsonObject(data)[name] !== value) throw refusal('Setting was not saved — please try again')
    },
    meta: { failureTitle: failed },
    onSuccess: (_, value) => {
      showToast({ title: done(value) })
      return refresh()
    },
  })
  return { change: mutate, waiting: isPending ? variables : undefined }
}
