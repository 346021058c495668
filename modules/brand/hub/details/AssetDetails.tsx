import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import type { Database } from '~/packages/db/database.types'
import { brandFile } from '~/modules/brand/services/brandFile'
import { LogoGround } from '~/modules/brand/hub/kit/LogoGround'
import { useFolder } from '~/modules/brand/hub/library/useFolder'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { useBrandFileAddress } from '~/modules/brand/hub/useBrandFileAddress'
import { UsedIn } from '~/modules/brand/hub/uses/UsedIn'
import { useHubChanges } from '~/modules/brand/hub/useHubChanges'
import { Button } from '~/shared/ui/Button'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { showToast } from '~/shared/ui/showToast'
import { TagInput } from '~/shared/ui/TagInput'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { AssetActions } from './AssetActions'
import { FileFacts } from './FileFacts'

export type AssetRow = Database['public']['Tables']['brand_hub_assets']['Row']
type Details = { name: string; description: string; tags: string[] }

/** What was typed and not saved, until the page is left: the panel may be closed in between. */
const drafts = new Map<string, Details>()

type Props = { asset: AssetRow; canEdit: boolean; onGone: () => void }

/** One file with its name, description and tags, and what can be done with it. */
export function AssetDetails({ asset, canEdit, onGone }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const { save } = useHubChanges()
  const library = useFolder(asset.asset_class ?? '')
  const address = useBrandFileAddress(asset)
  const picture = useAssetPictures([asset])(asset)
  const saved: Details = { name: asset.name, description: brandFile(asset).description, tags: asset.tags ?? [] }
  const [draft, setDraft] = useState(() => drafts.get(asset.id))
  const { name, description, tags } = draft ?? saved
  const changed = {
    ...(name.trim() && name.trim() !== saved.name && { name: name.trim() }),
    ...(description !== saved.description && { data: { description } }),
    ...(JSON.stringify(tags) !== JSON.stringify(saved.tags) && { tags }),
  }
  const isChanged = Object.keys(changed).length > 0
  const change = (part: Partial<Details>) => {
    const next = { name, description, tags, ...part }
    drafts.set(asset.id, next)
    setDraft(next)
  }
  const forget = () => {
    drafts.delete(asset.id)
    setDraft(undefined)
  }
  const saveAssetDetails = () =>
    save.mutateAsync({ id: asset.id, ...changed }).then(
      () => {
        forget()
        showToast({ title: t('brandHub.changesSaved', 'Changes saved') })
      },
      () => undefined,
    )
  const improve = useMutation({
    meta: {
      failureTitle: t('brandHub.couldNotImproveDescription', 'Could not improve description. Please try again.'),
    },
    mutationFn: () =>
      callFunction('brand-hub-asset-ai', {
        action: 'improve_description',
        workspaceId,
        assetName: name,
        assetClass: asset.asset_class ?? '',
        currentDescription: description || undefined,
        tags,
      }),
    onSuccess: (answer) => {
      if (answer.description) change({ description: answer.description })
      if (!answer.isPlain) return
      const title =
        answer.description === description
          ? t('details.noProviderKept', 'AI is not available here yet, so the description stays as it is')
          : t('details.noProvider', 'AI is not available here yet, so this follows from name and tags')
      showToast({ kind: 'info', title })
    },
  })
  return (
    <div className="grid gap-5 bg-inherit px-4 py-4">
      <LeaveQuestion isChanged={isChanged} isSaving={save.isPending} />
      <AssetPreview asset={asset} address={address} picture={picture} />
      <AssetActions {...{ asset, canEdit, onGone }} isPrivate={library.isPrivate(asset.folder_id)} />
      {canEdit ? (
        <>
          <TextField
            label={t('name', 'Name')}
            maxLength={200}
            value={name}
            onChange={(next) => change({ name: next })}
          />
          <div className="grid gap-1.5">
            <Textarea
              label={t('description', 'Description')}
              maxLength={4000}
              value={description}
              onChange={(next) => change({ description: next })}
            />
            <span>
              <Button
                size="sm"
                variant="ghost"
                icon={Sparkles}
                loading={improve.isPending}
                onClick={() => improve.mutate()}
              >
                {t('details.improve', 'Improve with AI')}
              </Button>
            </span>
          </div>
          <TagInput label={t('details.tags', 'Tags')} value={tags} onChange={(next) => change({ tags: next })} />
          {isChanged && (
            <div className="sticky bottom-0 z-sticky -mx-4 flex items-center justify-end gap-2 border-y bg-inherit px-4 py-2.5">
              {save.isError && (
                <span role="alert" className="me-auto text-sm text-red-text">
                  {t('brandHub.failedToSaveChanges', 'Failed to save changes')}
                </span>
              )}
              <Button variant="ghost" disabled={save.isPending} onClick={forget}>
                {t('common:discard', 'Discard')}
              </Button>
              <Button variant="primary" loading={save.isPending} onClick={saveAssetDetails}>
                {t('common:save', 'Save')}
              </Button>
            </div>
          )}
        </>
      ) : (
        description && <p className="text-sm whitespace-pre-line">{description}</p>
      )}
      <UsedIn worn={{ assetId: asset.id, assetUrl: asset.file_url ?? undefined }} />
      <FileFacts
        asset={asset}
        folder={library.folders.find(({ id }) => id === asset.folder_id)}
        tags={canEdit ? [] : tags}
      />
    </div>
  )
}

type PreviewProps = { asset: AssetRow; address: string; picture: string }

function AssetPreview({ asset, address, picture }: PreviewProps) {
  const { mime_type: type, asset_class: assetClass, name } = asset
  if (type?.startsWith('audio/')) {
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    return <audio controls src={address || undefined} aria-label={name} className="w-full" />
  }
  if (type?.startsWith('video/')) {
    return (
      // oxlint-disable-next-line jsx-a11y/media-has-caption
      <video
        controls
        src={address || undefined}
        poster={picture || undefined}
        aria-label={name}
        className="w-full rounded-lg"
      />
    )
  }
  if (assetClass !== 'logo' && assetClass !== 'element') {
    return picture && <img src={picture} alt={name} className="max-h-72 w-full rounded-lg bg-muted object-contain" />
  }
  return (
    <span className="block h-44">
      <LogoGround address={picture}>
        <img src={picture || undefined} alt={name} className="max-h-[60%] max-w-[70%] object-contain" />
      </LogoGround>
    </span>
  )
}
