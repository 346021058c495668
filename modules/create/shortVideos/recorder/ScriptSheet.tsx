import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readableScript } from '~/modules/create/shortVideos/posts'
import { Button } from '~/shared/ui/Button'
import { Sheet } from '~/shared/ui/Sheet'
import { Textarea } from '~/shared/ui/Textarea'

type Props = { script: string; onClose: (script: string) => void }

/** Corrects the script beside the camera. Whatever way it closes, what was typed is kept. */
export function ScriptSheet({ script, onClose }: Props) {
  const { t } = useTranslation('glinto')
  const [text, setText] = useState(() => readableScript(script))
  const close = () => {
    // Puts the keyboard of a phone away.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    onClose(text.trim() ? text : script)
    resetScale()
  }
  return (
    <Sheet
      title={t('post.script', 'Script')}
      onClose={close}
      footer={
        <Button variant="primary" onClick={close}>
          {t('common:done', 'Done')}
        </Button>
      }
    >
      <div className="p-4">
        <Textarea
          label={t('post.script', 'Script')}
          hideLabel
          help={t(
            'recorder.scriptHelp',
            'What is in [square brackets] is for you, and does not scroll beside the lens',
          )}
          rows={14}
          maxLength={20_000}
          value={text}
          onChange={setText}
        />
      </div>
    </Sheet>
  )
}

/** Phones may keep the page enlarged after somebody has typed: touching the scale for a moment brings it back. */
function resetScale(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
  if (!viewport) return
  const { content } = viewport
  requestAnimationFrame(() => {
    viewport.content = content.replace('initial-scale=1.0', 'initial-scale=0.999')
    requestAnimationFrame(() => (viewport.content = content))
  })
}
