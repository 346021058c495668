/*
 * Gathers what can be done with the open file: download, share, print, replace, and make a new
 * preview. Each action passes up to three tests: what the file's lifecycle state permits, whether
 * its content is stored here, and what the gate's rules say. An action that is not available is
 * returned as undefined, so a button can be hidden or disabled by that alone. Work that takes time
 * runs as a mutation, which also supplies the loading flags. Replacing and renewing end by
 * refreshing the cached files and versions.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { ImageUp, Printer, RefreshCw } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fetchFile, saveFile, type DownloadPreset } from '~/modules/files/services/downloads'
import { useKbIngest, useRagAssetStatuses } from '~/modules/files/services/knowledgeData'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { getLifecyclePermissions } from '~/modules/files/services/lifecycle'
import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { replaceAsset, storeContent, storePreviews } from '~/modules/files/services/upload/uploadFile'
import type { GatedAction } from '~/modules/files/services/rules'
import type { FileGate } from '~/modules/files/services/useFileGate'
import { fileQueries } from '~/modules/files/services/useFileChanges'
import { useUserId } from '~/packages/core/identity/useUserId'
import { jsonObject } from '~/packages/db/jsonObject'
import { reasonOf } from '~/shared/notices/reasonOf'
import { chooseFile } from '~/shared/files/chooseFile'
import { changeRow } from '~/shared/records/changeRow'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { showToast } from '~/shared/ui/showToast'
import { printFile } from './printFile'

/**
 * Derived from the hook, so a change to what it returns reaches the props of `FileSide` and
 * `FileVersions` by itself.
 */
export type FileActions = ReturnType<typeof useFileActions>

/** What can be done with the open file. */
export function useFileActions(file: LibraryFile | undefined, gate: FileGate, onShare: (file: LibraryFile) => void) {
  const { t } = useTranslation('files')
  const userId = useUserId()
  const queryClient = useQueryClient()
  // Whether the knowledge base holds this file, which decides if replacing it is followed by an
  // offer to update it there.
  const isLearned = useRagAssetStatuses().get(file?.id ?? '') === 'indexed'
  const { ingest } = useKbIngest()
  // Resolves when the active queries have been read again. Versions are added to the list because
  // replacing a file is meant to show up there too.
  const refresh = async () => {
    await Promise.all(
      [...fileQueries, 'asset-versions'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
    )
  }
  const failed = t('assetDetail.downloadFailed', 'Download failed')
  // Works without a file as well, since the hook runs before one is loaded.
  const { canDownload, canShare, warningMessage } = getLifecyclePermissions(file?.state, null)

  const download = useMutation({
    // Without a preset the original is saved; with one, a resized image.
    mutationFn: async (preset?: DownloadPreset & { name: string }) => {
      if (file) await saveFile(file, preset)
    },
    // With a preset the notice gives its name and size, as in "Small (640×480)", and otherwise the
    // file's name.
    onSuccess: (_, preset) =>
      showToast({
        title: t('assetDetail.downloadStarted', 'Download started'),
        text: preset ? `${preset.name} (${preset.width}×${preset.height})` : file?.name,
      }),
    // Says which step failed for the user: a preset means that resizing was involved, so the
    // advice differs.
    onError: (error, preset) => {
      console.error('Download failed:', error)
      const text = preset
        ? t('assetDetail.failedResize', 'The image could not be resized')
        : t('assetDetail.couldNotDownload', 'Could not download the file. Please try again.')
      showToast({ kind: 'error', title: failed, text })
    },
    meta: { tellsFailure: true },
  })

  const print = useMutation({
    mutationFn: async () => {
      // `printFile` answers false when there is nothing to print. Throwing turns that into a
      // failed mutation, so the user is told instead of seeing nothing happen.
      if (file && !(await printFile(file)))
        throw new Error(t('notPrintable', 'This kind of file cannot be printed here'))
    },
    meta: { failureTitle: t('notPrinted', 'The file could not be printed') },
  })

  const replace = useMutation({
    mutationFn: async (next: File) => {
      if (!file) return
      const place = { workspaceId: file.workspace_id, userId }
      // The order matters: the content is stored first, and `replaceAsset` needs the result. If
      // the checksum or the storing throws, `replaceAsset` is never reached.
      const content = await storeContent(next, await computeFileChecksum(next), place, file.id)
      await replaceAsset(file.id, next, content, place)
    },
    onSuccess: async () => {
      // Refreshed before the early return below, so a file outside the knowledge base is renewed
      // on screen too.
      await refresh()
      if (!file || !isLearned) return
      showToast({
        kind: 'info',
        title: t('dam:kb.updatePromptTitle', 'Update Knowledge Base?'),
        text: t(
          'dam:kb.updatePromptDescription',
          '"{{name}}" is indexed in the Knowledge Base. Update it with the new version?',
          { name: file.name },
        ),
        duration: 10_000,
        closeLabel: t('dam:kb.skipAction', 'Skip'),
        action: {
          label: t('dam:kb.updateAction', 'Update'),
          // The knowledge base is not updated by itself; it happens only if the user presses the
          // button.
          onClick: () => ingest.mutate({ assetIds: [file.id] }),
        },
      })
    },
    // An empty file gets a plain reason of its own; for other failures the reason is read from the
    // error.
    onError: (error, next) =>
      showToast({
        kind: 'error',
        title: t('notReplaced', 'The file could not be replaced'),
        text: next.size === 0 ? t('uploads.empty', 'The file is empty') : reasonOf(error),
      }),
    meta: { tellsFailure: true },
  })

  const renew = useMutation({
    mutationFn: async () => {
      if (!file) return
      // The new `File` takes its type from the stored metadata and not from the fetched content.
      const { mimeType } = storedFile(file)
      showToast({
        kind: 'info',
        title: t('assetDetail.regeneratingPreview', 'Regenerating preview...'),
        text: t('assetDetail.thisMayTakeAMoment', 'This may take a moment'),
      })
      const content = await fetchFile(file)
      // The previews are stored before the row is changed. If there is no thumbnail, the error
      // below stops the work and the row keeps its old metadata.
      const made = await storePreviews(new File([content], file.name, { type: mimeType }), file.workspace_id, file.id)
      // Until there is a new one the old one stays.
      if (!made.thumbKey) throw new Error(t('noPreview', 'This file has nothing that could be shown'))
      // The new values are spread last and win over old ones of the same name, while the other
      // metadata stays. Writing `made` alone would drop everything else.
      const metadata = { ...jsonObject(file.metadata), ...made }
      await changeRow('assets', file.id, { metadata })
    },
    onSuccess: refresh,
    meta: { failureTitle: t('notRenewed', 'The preview could not be made') },
  })

  // A file with a `web_edit_url` does not count as stored, so downloading, sharing, printing and
  // replacing are not offered for it.
  const isStored = Boolean(file && !file.web_edit_url)
  // Video and sound cannot be put on paper, so printing is left out for them.
  const isPlayed = file !== undefined && /^(video|audio)\//.test(storedFile(file).mimeType ?? '')
  const canPrint = canDownload && isStored && !isPlayed
  // Undefined until both the file and its rules are there. `hasNoRules` tells a failed reading
  // apart from one still going on.
  const rules = file && gate.rulesOf(file)
  /** Buttons rest while the rules are being read, and where they forbid it. */
  const gated = (action: GatedAction, act: () => void) =>
    file && rules && rules[action] !== 'deny' ? () => gate.attempt(action, file, act) : undefined
  // Does not look at edit rights. Whoever shows `replace` has to check `canEdit`, as
  // `FileVersions` and the menu below do.
  const chooseNext = () => chooseFile('', (next) => replace.mutate(next))
  return {
    rules,
    hasNoRules: gate.hasFailed && !rules,
    readRules: gate.retry,
    /** Whether the file is one that can be downloaded, shared or printed at all. */
    can: { download: canDownload && isStored, share: canShare && isStored, print: canPrint },
    download: canDownload && isStored ? gated('download', () => download.mutate(undefined)) : undefined,
    // Calls at once, unlike `download`, which is a handler to pass on. While the rules are missing
    // or deny it, `gated` gives undefined and the call does nothing.
    downloadSize: (preset: DownloadPreset & { name: string }) => gated('download', () => download.mutate(preset))?.(),
    share: canShare && isStored && file ? gated('share', () => onShare(file)) : undefined,
    /** The name of the size that is being made, or "original". */
    preparing: download.isPending ? (download.variables?.name ?? 'original') : undefined,
    warning: warningMessage && t(warningMessage.key, warningMessage.english),
    print: canPrint ? gated('print', () => print.mutate()) : undefined,
    isPrinting: print.isPending,
    replace: isStored ? chooseNext : undefined,
    isReplacing: replace.isPending,
    // Conditions that fail leave false in the list in place of an entry.
    menu: (canEdit: boolean): MenuEntry[] => [
      canPrint && {
        label: t('print', 'Print'),
        icon: Printer,
        // Goes to the gate directly and not through `gated`, so the entry can be chosen before the
        // rules have been read and the gate decides at that moment.
        onSelect: () => file && gate.attempt('print', file, () => print.mutate()),
      },
      canEdit && isStored && { label: t('replaceFile', 'Replace file'), icon: ImageUp, onSelect: chooseNext },
      canEdit &&
        isStored && {
          label: t('renewPreview', 'Refresh the preview'),
          icon: RefreshCw,
          // No gate is asked here; edit rights and stored content are the conditions.
          onSelect: () => renew.mutate(),
        },
    ],
  }
}
