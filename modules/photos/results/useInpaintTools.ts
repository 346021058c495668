import { usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useObservable } from '~/shared/editor/observable'

/** What retouches the selection, and what came of it, the newest first. */
export function useInpaintTools() {
  const editor = usePhotoEditor()
  const results = useObservable(editor.results)
  return {
    results,
    isGenerating: results.some(({ status }) => status === 'pending' || status === 'running'),
    async smartRemove(label: string): Promise<void> {
      const { removeSelected } = await import('./smartRemove')
      await removeSelected(editor, label)
    },
    async inpaint(prompt: string): Promise<void> {
      const { inpaintSelected } = await import('./inpaint')
      await inpaintSelected(editor, prompt)
    },
  }
}
