/*
 * Saves the rules of the open design as a named profile of the workspace. The id and the rules are
 * fixed when the dialog opens, and the name is typed in. After the save the profile is remembered
 * as the last used, the list is fetched anew, and then the dialog closes.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { describeProfileLines, summarizeProfile } from '~/shared/drawing/permissions/describeProfile'
import { isEmptyBody } from '~/packages/core/templates/rules/profileBody'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { useLastUsedProfile } from './keptRules'
import { addProfile, profilesKey } from './profilesData'
import { bodyOfDesign } from './rulesOfDesign'

/** Keeps the rules of the open template for others. */
export function SaveProfileDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('rules')
  const { design, effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const { remember } = useLastUsedProfile(workspaceId)
  const queryClient = useQueryClient()
  // Made once for the life of the dialog. addProfile upserts by this id, so pressing Save again
  // after a failure can't make a second profile.
  const [id] = useState(() => crypto.randomUUID())
  // A snapshot from the first render: the lines shown below are the rules that get saved, even if
  // the design changes meanwhile.
  const [body] = useState(() => bodyOfDesign(design))
  const [name, setName] = useState('')
  const { mutate, isPending } = useMutation({
    mutationFn: () => addProfile({ id, workspaceId, name: name.trim(), body }),
    onSuccess: async () => {
      remember(id)
      // The key is the pair that profilesQuery uses. Waiting here lets the list in the toolbar
      // refetch before the dialog closes, so the new profile is in the menu by then.
      await queryClient.invalidateQueries({ queryKey: [profilesKey, workspaceId] })
      showToast({ title: t('profiles.saved', 'Profile saved') })
      onClose()
    },
    meta: { failureTitle: t('profiles.notSaved', 'The profile could not be saved') },
  })
  return (
    <Dialog
      size="sm"
      title={t('profiles.save', 'Save as profile')}
      text={summarizeProfile(body, t)}
      onClose={onClose}
      action={{
        label: t('profiles.saveIt', 'Save profile'),
        loading: isPending,
        disabled: !name.trim() || isEmptyBody(body),
        onClick: () => mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField label={t('profiles.name', 'Name')} value={name} onChange={setName} maxLength={100} />
        <ul className="grid max-h-48 gap-1 overflow-y-auto text-xs text-muted-foreground">
          {describeProfileLines(body, t).map((line) => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      </div>
    </Dialog>
  )
}
