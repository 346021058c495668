import type { VideoClip } from '~/modules/videos/model/film'
import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import { ensureFontLoaded, type WorkspaceFont } from '~/shared/fonts/fontLoading'
import { workspaceFonts } from '~/shared/fonts/workspaceFonts'
import { fontOfWords, measureWordsAnew } from './wordLines'

const here = new Set<string>()

/** Brings the typeface of a text in its own weight, from the files of the workspace where it has some. */
export async function loadFontOfWords(clip: VideoClip, fonts?: WorkspaceFont[]): Promise<void> {
  const font = fontOfWords(clip, 16)
  const isNew = !here.has(font)
  const family = (clip.fontFamily?.split(',')[0] ?? '').replace(/["']/g, '').trim()
  await ensureFontLoaded(family, fonts ?? (await workspaceFonts()), [Number(clip.fontWeight ?? '600') || 400])
  if (hasOtherScripts(clip.text ?? '')) await ensureFontLoaded(scriptFamily)
  await document.fonts.load(font, clip.text).catch(() => [])
  here.add(font)
  if (isNew) measureWordsAnew()
}
