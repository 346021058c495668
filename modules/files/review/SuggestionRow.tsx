/*
 * Shows one suggestion as a row: the file, what is proposed for it, and either the decision
 * already made or the buttons to make one. The type of the suggestion decides whether tags or a
 * target folder are drawn, and its status decides between badge and buttons. The row keeps no
 * state of its own; the answers go up through the handlers, and a new status comes back down with
 * the suggestion.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, FolderInput, Pencil, Sparkles, X } from 'lucide-react'
import { Link } from 'react-router'
import { foldersQuery } from '~/modules/files/services/foldersData'
import { fileAddress } from '~/modules/files/services/libraryFile'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { QueueThumbnail } from './QueueThumbnail'
import { proposedWords, type Suggestion } from './suggestions'

type Props = {
  suggestion: Suggestion
  /**
   * Goes before the file's own `thumbnail_url`, which is used when this is undefined.
   */
  picture: string | undefined
  /**
   * Without it a waiting suggestion is shown with no buttons. A decided one has its badge either
   * way.
   */
  canEdit: boolean
  /**
   * Puts only the Accept button into its loading state; correcting and dismissing don't look at
   * it.
   */
  isBusy: boolean
  onApprove: () => void
  /**
   * Asks for the correction dialog; nothing is decided yet.
   */
  onEdit: () => void
  onDismiss: () => void
}

/** What AI proposes for a file, and the answers to it. */
export function SuggestionRow({ suggestion, picture, canEdit, isBusy, onApprove, onEdit, onDismiss }: Props) {
  const { t } = useTranslation('tidy')
  const { asset, status, suggestion_type: kind, suggested_tags: tags, suggested_folder_id: folderId } = suggestion
  // Takes the workspace from the suggestion itself, so the folder names belong to the same
  // workspace as the proposal.
  const { data: folders = [] } = useQuery(foldersQuery(suggestion.workspace_id))
  // Empty when no title was proposed, and then no quotation is drawn.
  const { title } = proposedWords(suggestion)
  // A folder id of null matches no folder and so reads as the top level. The text is used only for
  // suggestions that are not `auto_tag`.
  const folder = folders.find(({ id }) => id === folderId)?.name ?? t('topLevel', 'Files, the top level')
  // The joined file can be null by its type. `suggestionsQuery` already drops such rows, but the
  // check is needed before the fields of `asset` are read below, and it must come after the hooks.
  if (!asset) return null
  return (
    <li className="flex flex-wrap items-center gap-x-3 gap-y-2 border-b px-4 py-2.5 text-sm md:px-6">
      <QueueThumbnail
        src={picture ?? asset.thumbnail_url ?? undefined}
        alt=""
        name={asset.name}
        assetType={asset.type}
      />
      <div className="min-w-0 flex-1 basis-52">
        <Link
          to={fileAddress(asset.id)}
          className="touch-target relative block overflow-x-clip text-ellipsis whitespace-nowrap rounded-xs font-medium"
        >
          {asset.name}
        </Link>
        <p className="mt-1 flex flex-wrap items-center gap-1.5 text-muted-foreground">
          <Sparkles size={14} className="shrink-0 text-purple-text" aria-hidden />
          {kind === 'auto_tag' ? (
            tags?.map((tag) => <Tag key={tag}>{tag}</Tag>)
          ) : (
            <span className="flex items-center gap-1.5">
              <FolderInput size={14} aria-hidden />
              {t('moveTo', 'Move to {{folder}}', { folder })}
            </span>
          )}
          {title && <span className="truncate">“{title}”</span>}
        </p>
      </div>
      {status !== 'pending' ? (
        <StatusBadge
          status={status}
          label={status === 'approved' ? t('accepted', 'Accepted') : t('dismissed', 'Dismissed')}
          variant={status === 'approved' ? 'green' : 'neutral'}
        />
      ) : (
        canEdit && (
          <span className="flex items-center gap-1">
            <Button size="sm" icon={Check} loading={isBusy} onClick={onApprove}>
              {t('accept', 'Accept')}
            </Button>
            <IconButton size="sm" icon={Pencil} label={t('correct', 'Correct it first')} onClick={onEdit} />
            <IconButton size="sm" icon={X} label={t('dismiss', 'Dismiss')} onClick={onDismiss} />
          </span>
        )
      )}
    </li>
  )
}
