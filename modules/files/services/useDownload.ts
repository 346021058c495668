/*
 * Downloads one file or a selection and reports the outcome in toasts. The way for one file
 * expects its caller to have settled the rules and checks only the lifecycle state. The way for
 * several asks the rules itself, sets aside what may not go, downloads the rest in turn and then
 * reports both groups.
 */
import { colon } from '~/packages/core/languages/colon'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { downloadAsset, type DownloadPreset } from './downloads'
import { fileStates, type LibraryFile } from './libraryFile'
import { getLifecyclePermissions } from './lifecycle'
import { ruleLooks } from './rules'
import type { FileGate } from './useFileGate'

/**
 * How many left out files the message names before it only counts the others.
 */
const mostNamed = 5

/** Downloads files from a list and says how that went. */
export function useDownload() {
  const { t } = useTranslation('common')

  /** One file, whose rules have been asked. */
  const one = async (file: LibraryFile, preset?: DownloadPreset) => {
    if (!getLifecyclePermissions(file.state, null).canDownload) {
      return showToast({
        kind: 'error',
        title: t('download.cannotDownload', 'This asset cannot be downloaded'),
        text: t('download.notAvailable', 'Asset is not available for download'),
      })
    }
    showToast({ kind: 'info', title: t('download.preparing', 'Preparing download...'), duration: 1500 })
    showToast(
      (await downloadAsset(file, preset))
        ? { title: t('download.started', 'Download started') }
        : { kind: 'error', title: t('download.failed', 'Download failed') },
    )
  }

  /** Why a file of several is left out. */
  const reasonAgainst = async (file: LibraryFile, askRules: FileGate['askRules']): Promise<string | undefined> => {
    // Checked from what the file itself carries first, so that its rules are asked for only if
    // neither its editor address nor its state has settled the matter.
    if (file.web_edit_url) return t('files:designStays', 'Opens in its editor')
    if (!getLifecyclePermissions(file.state, null).canDownload) {
      const state = fileStates.find(({ value }) => value === file.state)
      return state && t(state.label.key, state.label.english)
    }
    // No answer counts as a refusal with its own reason, so a file is not downloaded on unknown
    // rules.
    const rule = (await askRules(file))?.download
    if (!rule) return t('files:rulesUnknown', 'Its permissions could not be read')
    const { short } = ruleLooks[rule]
    // Anything but 'allow' keeps the file out, also a rule that would need an approval, since no
    // approval is requested for a selection.
    return rule === 'allow' ? undefined : t(short.key, short.english)
  }

  /** Those of a selection that may be downloaded, one after the other, and by name the ones that may not. */
  const many = async (files: LibraryFile[], askRules: FileGate['askRules']) => {
    // The rules are asked for all files at once. The reasons come back in the order of the files,
    // which the next line relies on to pair them by position.
    const reasons = await Promise.all(files.map((file) => reasonAgainst(file, askRules)))
    const leftOut = files.flatMap((file, at) => (reasons[at] ? [{ file, reason: reasons[at] }] : []))
    let started = 0
    for (const file of files) {
      // Compares the objects themselves, which works because leftOut holds the very entries of
      // files.
      if (leftOut.some((one) => one.file === file)) continue
      const hasStarted = await downloadAsset(file)
      // A download that does not start joins the files left out. Of three files with one denied
      // and one failing, started ends at 1 and leftOut at 2, and both messages appear.
      if (hasStarted) started++
      else leftOut.push({ file, reason: t('download.failed', 'Download failed') })
    }
    if (started > 0) {
      showToast({
        title:
          started === 1
            ? t('dam:download.downloadingOneFile', 'Downloading 1 file')
            : t('dam:download.downloadingFiles', 'Downloading {{count}} files', { count: started }),
      })
    }
    if (leftOut.length === 0) return
    const names = leftOut.slice(0, mostNamed).map(({ file, reason }) => `${file.name}${colon()}${reason}`)
    // With seven left out, five are named and the last line counts the other 2.
    const others = leftOut.length - names.length
    if (others > 0) names.push(t('files:andOthers', 'and {{count}} more', { count: others }))
    showToast({
      kind: 'error',
      title: t('files:leftOut', {
        defaultValue_one: '{{count}} file was left out',
        defaultValue_other: '{{count}} files were left out',
        count: leftOut.length,
      }),
      text: names.join('\n'),
    })
  }
  return { one, many }
}
