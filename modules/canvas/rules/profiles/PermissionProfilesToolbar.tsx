/*
 * Shows the menu for profiles above the rules of the open design and opens the dialog that an
 * entry asks for. Profiles come from a query for the workspace, copied rules from a clipboard in
 * the text store. A single state, opened, decides which dialog is there, so two can't be open at
 * once. Copying needs no dialog: it reads the design, writes to the clipboard and tells the result
 * in a toast.
 */
import { useQuery } from '@tanstack/react-query'
import { ChevronDown, ClipboardPaste, Copy, Files, Save, ShieldCheck, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useDesignName } from '~/modules/canvas/editor/designName'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmptyBody } from '~/packages/core/templates/rules/profileBody'
import { summarizeProfile } from '~/shared/drawing/permissions/describeProfile'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { showToast } from '~/shared/ui/showToast'
import type { AppliedRules } from './ApplyProfileDialog'
import { useLastUsedProfile, usePermissionClipboard } from './keptRules'
import { profilesQuery } from './profilesData'
import { bodyOfDesign } from './rulesOfDesign'

/**
 * The module is asked for inside a function, so importing the toolbar doesn't load it, and then
 * picks the named export out of it. AppliedRules comes from the same module as a type import,
 * which is gone at run time and so doesn't undo this.
 */
const ApplyProfileDialog = nextPart(() => import('./ApplyProfileDialog').then((file) => file.ApplyProfileDialog))
const BulkApplyProfileDialog = nextPart(() =>
  import('./BulkApplyProfileDialog').then((file) => file.BulkApplyProfileDialog),
)
const DescribeRulesDialog = nextPart(() => import('./DescribeRulesDialog').then((file) => file.DescribeRulesDialog))
const SaveProfileDialog = nextPart(() => import('./SaveProfileDialog').then((file) => file.SaveProfileDialog))

/**
 * A string names a dialog that needs no rules handed to it. An object is the rules themselves, a
 * profile or a copied payload, and leads to ApplyProfileDialog.
 */
type Opened = AppliedRules | 'several' | 'describe' | 'save'

/** Rules of other templates, to be taken over, and these for others. */
export function PermissionProfilesToolbar() {
  const { t } = useTranslation('rules')
  const { design, designId, effectiveWorkspaceId } = useCanvasEditor()
  // The empty list stands in until the query has an answer, so the menu can open with its fixed
  // entries before that.
  const { data: profiles = [] } = useQuery(profilesQuery(effectiveWorkspaceId))
  const { lastUsedProfileId } = useLastUsedProfile(effectiveWorkspaceId)
  const { payload, copy } = usePermissionClipboard()
  const [opened, setOpened] = useState<Opened>()
  const close = () => setOpened(undefined)
  // Gives 1 for the profile used last and 0 for the others, so that two of them can be subtracted.
  const isLast = ({ id }: { id: string }) => Number(id === lastUsedProfileId)
  // Puts the profile used last on top. The others compare as 0, and since the sort is stable they
  // keep the order of the query, which is by name: A, B, C with C used last becomes C, A, B.
  // toSorted makes a new array, so the list held by the query isn't changed.
  const inOrder = profiles.toSorted((one, other) => isLast(other) - isLast(one))
  const name = useDesignName()

  function copyRules(): void {
    const body = bodyOfDesign(design)
    // Returns before copy, so an earlier clipboard entry survives an attempt to copy nothing.
    if (isEmptyBody(body)) {
      const title = t(
        'permissionProfilesToolbar.nothingToCopyThisTemplateHas',
        'Nothing to copy — this template has no permissions set yet.',
      )
      return showToast({ kind: 'error', title })
    }
    // The id and name of the source go along with the rules, since whoever pastes them may be in
    // another design or tab.
    copy({ ...body, sourceTemplateId: designId, name })
    return showToast({
      title: t(
        'permissionProfilesToolbar.permissionsCopiedPasteThemOnAny',
        'Permissions copied. Paste them on any other template.',
      ),
    })
  }

  return (
    <div className="border-b px-4 py-3">
      <DropdownMenu
        align="start"
        trigger={
          <Button size="sm" variant="soft" icon={ShieldCheck}>
            {t('profiles.title', 'Profiles')}
            <ChevronDown size={14} className="text-subtle-foreground" aria-hidden />
          </Button>
        }
        entries={[
          ...inOrder.map((profile) => ({
            label: profile.name,
            text: summarizeProfile(profile, t),
            // An object in opened, so the typeof test below shows ApplyProfileDialog with this
            // profile.
            onSelect: () => setOpened(profile),
          })),
          'line',
          { label: t('profiles.saveAs', 'Save as profile…'), icon: Save, onSelect: () => setOpened('save') },
          { label: t('profiles.copy', 'Copy'), icon: Copy, onSelect: copyRules },
          {
            label: t('profiles.paste', 'Paste'),
            icon: ClipboardPaste,
            disabled: !payload,
            // Keeps the payload as it was at the click. Something copied in another tab afterwards
            // changes the clipboard, but not the rules in the dialog that is already open.
            onSelect: () => setOpened(payload),
          },
          { label: t('profiles.several', 'Apply to several…'), icon: Files, onSelect: () => setOpened('several') },
          { label: t('profiles.describe', 'Describe rules…'), icon: Sparkles, onSelect: () => setOpened('describe') },
        ]}
      />
      {opened === 'several' && <BulkApplyProfileDialog onClose={close} />}
      {opened === 'describe' && <DescribeRulesDialog name={name} onClose={close} />}
      {opened === 'save' && <SaveProfileDialog onClose={close} />}
      {typeof opened === 'object' && <ApplyProfileDialog rules={opened} onClose={close} />}
    </div>
  )
}
