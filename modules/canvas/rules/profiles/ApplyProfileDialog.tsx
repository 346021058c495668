import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Save, Trash2 } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MergeMode, ProfileApplyOptions } from '~/packages/core/templates/rules/applyPermissionProfile'
import type { ProfileBody } from '~/packages/core/templates/rules/profileBody'
import { withProfile } from '~/packages/core/templates/rules/ruledDesign'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { ApplySectionToggle, ChangeRows, ElementDiff } from './DiffRows'
import { useLastUsedProfile } from './keptRules'
import { changeProfile, deleteProfile, profilesKey, recordApplication } from './profilesData'
import { bodyOfDesign, ruledDesign, writeRules } from './rulesOfDesign'

/** A stored profile, or rules that were copied. */
export type AppliedRules = ProfileBody & { name: string; id?: string; version?: number; sourceTemplateId?: string }

type Props = { rules: AppliedRules; onClose: () => void }
type Parts = Omit<ProfileApplyOptions, 'mode' | 'match'>

const all: Parts = { applyProject: true, applyDefaultElements: true, applyPages: true, applyElementRules: true }

export function ModeChoice({ value, onChange }: { value: MergeMode; onChange: (mode: MergeMode) => void }) {
  const { t } = useTranslation('rules')
  return (
    <SegmentedRadioGroup
      label={t('mode.title', 'Rules that are there already')}
      value={value}
      options={[
        { value: 'merge', label: t('mode.merge', 'Merge') },
        { value: 'replace', label: t('mode.replace', 'Replace') },
      ]}
      help={
        value === 'merge'
          ? t('mode.mergeHelp', 'What the profile says wins, and other rules stay.')
          : t('mode.replaceHelp', 'Only what the profile says remains.')
      }
      onChange={onChange}
    />
  )
}

/** What rules would change in the open template, before they do. */
export function ApplyProfileDialog({ rules, onClose }: Props) {
  const { t } = useTranslation('rules')
  const { design, designId, effectiveWorkspaceId: workspaceId } = useCanvasEditor()
  const { remember } = useLastUsedProfile(workspaceId)
  const queryClient = useQueryClient()
  const [before] = useState(() => ruledDesign(design))
  const [mode, setMode] = useState<MergeMode>('merge')
  const [parts, setParts] = useState(all)
  const { diff } = useMemo(() => withProfile(before, rules, { mode }).result, [before, rules, mode])
  const chosen = useMemo(() => withProfile(before, rules, { mode, ...parts }), [before, rules, mode, parts])
  const part = (name: keyof Parts, label: string, count: number) => ({
    label,
    count,
    checked: parts[name],
    onChange: (isOn: boolean) => setParts({ ...parts, [name]: isOn }),
  })

  function apply(): void {
    // Colleagues may have set others while this was open.
    const known = ruledDesign(design)
    writeRules(design, withProfile(known, rules, { mode, ...parts }).design)
    if (rules.id) remember(rules.id)
    const application = {
      workspaceId,
      profileId: rules.id,
      profileVersion: rules.version,
      sourceTemplateId: rules.sourceTemplateId,
      targetTemplateIds: [designId],
      mergeMode: mode,
      diffSummary: { quickApply: true },
    }
    // The log never holds up the work.
    void recordApplication(application).catch(() => undefined)
    showToast({
      title: t('permissionProfilesToolbar.appliedProfile', 'Applied "{{name}}"', { name: rules.name }),
      duration: 8000,
      action: {
        label: t('permissionProfilesToolbar.undo', 'Undo'),
        onClick() {
          writeRules(design, known)
          showToast({ title: t('permissionProfilesToolbar.undone', 'Undone') })
        },
      },
    })
    onClose()
  }

  const refresh = () => queryClient.invalidateQueries({ queryKey: [profilesKey, workspaceId] })
  const save = useMutation({
    mutationFn: (id: string) => changeProfile(id, bodyOfDesign(design)),
    onSuccess: () => {
      void refresh()
      showToast({ title: t('profiles.changed', '“{{name}}” has the rules of this template now', { name: rules.name }) })
      onClose()
    },
    meta: { failureTitle: t('profiles.notSaved', 'The profile could not be saved') },
  })
  const remove = useMutation({
    mutationFn: deleteProfile,
    onSuccess: () => {
      void refresh()
      onClose()
    },
    meta: { failureTitle: t('profiles.notDeleted', 'The profile could not be deleted') },
  })
  const { id } = rules
  return (
    <Dialog
      title={t('preview.title', 'Apply “{{name}}”', { name: rules.name })}
      text={t('preview.text', 'This would change in the open template.')}
      onClose={onClose}
      action={{ label: t('preview.apply', 'Apply rules'), disabled: !chosen.isChanged, onClick: apply }}
      footer={
        id && (
          <MoreMenu
            name={rules.name}
            entries={[
              {
                label: t('profiles.change', 'Save the rules of this template in it'),
                icon: Save,
                onSelect: () => save.mutate(id),
              },
              {
                label: t('profiles.delete', 'Delete profile'),
                icon: Trash2,
                danger: true,
                onSelect: async () => {
                  const title = t('profiles.deleteTitle', 'Delete “{{name}}”?', { name: rules.name })
                  const text = t('profiles.deleteText', 'Templates that have its rules keep them.')
                  if (await askToConfirm({ title, text, action: t('profiles.delete', 'Delete profile'), danger: true }))
                    remove.mutate(id)
                },
              },
            ]}
          />
        )
      }
    >
      <div className="grid gap-4">
        <ModeChoice value={mode} onChange={setMode} />
        <div>
          <ApplySectionToggle {...part('applyProject', t('preview.design', 'Design'), diff.project.length)}>
            <ChangeRows changes={diff.project} />
          </ApplySectionToggle>
          <ApplySectionToggle
            {...part('applyDefaultElements', t('preview.allElements', 'All elements'), diff.defaultElements.length)}
          >
            <ChangeRows changes={diff.defaultElements} />
          </ApplySectionToggle>
          <ApplySectionToggle {...part('applyPages', t('preview.pages', 'Pages'), diff.pages.length)}>
            <ChangeRows changes={diff.pages} />
          </ApplySectionToggle>
          <ApplySectionToggle
            {...part(
              'applyElementRules',
              t('preview.single', 'Single elements'),
              diff.elementRules.length + diff.unmatchedRules.length,
            )}
          >
            <ElementDiff diff={diff} />
          </ApplySectionToggle>
        </div>
        {!withProfile(before, rules, { mode }).isChanged && (
          <p className="text-sm text-muted-foreground">
            {t('preview.nothing', 'This template has all of these rules already.')}
          </p>
        )}
      </div>
    </Dialog>
  )
}
