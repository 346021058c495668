import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Download, Globe, Printer, Share2, type LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { lacksGroup, VisibleTo, type Audience } from '~/shared/people/VisibleTo'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { RulePicker } from './RulePicker'
import type { ActionRule, FileAction } from './rules'
import {
  restrictionsQuery,
  saveRestrictions,
  type EntityType,
  type RuleChanges,
  type SetRestrictions,
} from './rulesData'
import { fileQueries } from './useFileChanges'

type Props = { ids: string[]; type: EntityType; name: string; onClose: () => void }

/** Who sees a folder or a file, and what may be done with it. Of several files only what is chosen changes. */
export function RulesDialog(props: Props) {
  const [only = ''] = props.ids
  const isOne = props.ids.length === 1
  const query = useQuery({ ...restrictionsQuery(only, props.type), enabled: isOne })
  if (!isOne) return <RulesForm {...props} />
  // Rules that could not be read must not be written over.
  if (query.data) return <RulesForm {...props} set={query.data} />
  return (
    <RulesFrame {...props}>
      <QueryView query={query} size="panel">
        {() => null}
      </QueryView>
    </RulesFrame>
  )
}

type FrameProps = Props & { children: React.ReactNode; action?: React.ComponentProps<typeof Dialog>['action'] }

function RulesFrame({ name, type, onClose, action, children }: FrameProps) {
  const { t } = useTranslation('dam')
  return (
    <Dialog
      title={t('folderRulesDialog.titleWithFolder', 'Permissions — {{folderName}}', { folderName: name })}
      text={
        type === 'folder'
          ? t(
              'folderRulesDialog.description',
              'Group visibility and action rules apply to this folder and cascade to files inside unless a file overrides them.',
            )
          : undefined
      }
      onClose={onClose}
      action={action}
    >
      {children}
    </Dialog>
  )
}

function RulesForm({ set, ...props }: Props & { set?: SetRestrictions }) {
  const { ids, type, onClose } = props
  const { t } = useTranslation('files')
  const queryClient = useQueryClient()
  const { settings } = useWorkspaceSettings('assets')
  const groupIds = set?.visibleToGroups ?? []
  const { values, change, field, check } = useForm(
    {
      audience: { who: groupIds.length > 0 ? 'groups' : 'everyone', groupIds } as Audience,
      rules: {} as RuleChanges['rules'],
    },
    ({ audience }) => ({ audience: lacksGroup(audience) && t('groupMissing', 'Choose at least one group') }),
  )
  const { audience, rules: changes } = values
  const setRule = (action: FileAction, rule: ActionRule | null) => change({ rules: { ...changes, [action]: rule } })
  const save = useMutation({
    mutationFn: () => {
      const visibleToGroups = set && (audience.who === 'groups' ? audience.groupIds : [])
      return saveRestrictions(ids, type, { rules: changes, visibleToGroups })
    },
    onSuccess: () => {
      for (const list of ['asset-rules', 'asset-restrictions', 'folders', ...fileQueries])
        void queryClient.invalidateQueries({ queryKey: [list] })
      onClose()
    },
    meta: { failureTitle: t('rulesNotSaved', 'The permissions could not be saved') },
  })
  const acts: { action: FileAction; icon: LucideIcon; label: string }[] = [
    { action: 'download', icon: Download, label: t('download', 'Download') },
    { action: 'share', icon: Share2, label: t('share', 'Share') },
    { action: 'publish', icon: Globe, label: t('publish', 'Publish') },
  ]
  if (type === 'asset') acts.push({ action: 'print', icon: Printer, label: t('print', 'Print') })
  /** Without a rule of its own the act follows what is set above, or for all files. */
  const usualOf = (action: FileAction): ActionRule | undefined => {
    if (!set) return undefined
    const isAsked =
      action === 'download' || action === 'print' ? settings.downloadApprovalRequired : settings.shareApprovalRequired
    return (
      set.inherited.rules[action] ??
      (set.inherited.isApprovedOnly || set.isApprovedOnly || isAsked ? 'require_approval' : 'allow')
    )
  }
  return (
    <RulesFrame
      {...props}
      action={{ label: t('save', 'Save'), loading: save.isPending, onClick: () => check() && save.mutate() }}
    >
      <div className="grid gap-6">
        {set && <VisibleTo {...field('audience')} />}
        {acts.map(({ action, ...act }) => {
          const own = changes[action] === undefined ? set?.rules[action] : changes[action]
          return (
            <RulePicker
              key={action}
              {...act}
              value={own ?? usualOf(action)}
              onChange={(rule) => setRule(action, rule)}
              description={
                own ? (
                  <Button variant="link" size="sm" onClick={() => setRule(action, null)}>
                    {t('inherit', 'Use the inherited rule')}
                  </Button>
                ) : (
                  (set || changes[action] === null) && t('inherited', 'Inherited')
                )
              }
            />
          )
        })}
      </div>
    </RulesFrame>
  )
}
