import { type Component, type Editor } from 'grapesjs'
import { Copy, Download } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { CodeField } from './CodeField'
import { usePageEditor } from '~/shared/builder/pageEditor'

/** One element a line, each as far in as it lies. */
function indented(markup: string): string {
  const single = /^<(br|hr|img|input|meta|link|source|col|wbr)\b/i
  let depth = 0
  return markup
    .replace(/>\s*</g, '>\n<')
    .split('\n')
    .map((line) => {
      if (line.startsWith('</')) depth = Math.max(0, depth - 1)
      const written = `${'  '.repeat(depth)}${line}`
      if (/^<[^/!]/.test(line) && !single.test(line) && !/<\/[^>]+>$/.test(line) && !line.endsWith('/>')) depth += 1
      return written
    })
    .join('\n')
}

const codeOf = (builder: Editor, part: Component): string => {
  const css = String(builder.CodeManager.getCode(part, 'css', { cssc: builder.Css, onlyMatched: true }) ?? '')
  const own = css.match(/(?:@media[^{]+\{(?:#[\w-]+\{[^}]*\})+\}|#[\w-]+\{[^}]*\})/g)?.join('\n') ?? ''
  const markup = indented(part.is('wrapper') ? part.getInnerHTML() : part.toHTML())
  return own ? `<style>\n${own}\n</style>\n${markup}` : markup
}

type Props = {
  /** What is against other code, where a template holds the page. */
  refuse?: (before: string, after: string) => string | undefined
  /** What takes the place of scripts there. */
  instead?: string
  onClose: () => void
}

/** The code of the chosen part, or of the whole page, changed by hand. Scripts in it are left out. */
export function CodeDialog({ refuse, instead, onClose }: Props) {
  const { t } = useTranslation('builder')
  const { pages } = usePageEditor()
  const [{ builder, part, before }] = useState(() => {
    const made = pages.builder.get()
    const chosen = pages.selected.get() ?? made?.getWrapper()
    return { builder: made, part: chosen, before: made && chosen ? codeOf(made, chosen) : '' }
  })
  const [code, setCode] = useState(before)
  const [problem, setProblem] = useState<string>()
  const apply = () => {
    const markup = cleanBuiltMarkup(code)
    const refused = refuse?.(before, markup)
    setProblem(refused)
    if (refused) return
    onClose()
    if (!builder || !part || code === before) return
    if (part.is('wrapper')) part.components(markup)
    else builder.select(part.replaceWith(markup)[0])
  }
  const copy = async () => {
    await navigator.clipboard.writeText(code)
    showToast({ title: t('code.copied', 'Code copied') })
  }
  const download = async () => {
    const filename = `${part?.is('wrapper') ? 'page' : (part?.getName().toLowerCase() ?? 'part')}.html`
    const { cancelled, native } = await saveBlobToDevice(new Blob([code], { type: 'text/html' }), filename)
    if (!cancelled && !native) showToast({ title: t('code.downloaded', 'Downloaded {{filename}}', { filename }) })
  }
  return (
    <Dialog
      size="lg"
      title={t('code.title', 'HTML code')}
      text={t('code.text', 'Scripts are left out. Undo brings the page back as it was.')}
      onClose={onClose}
      isFilled={code !== before}
      action={{ label: t('code.apply', 'Apply code'), onClick: apply, disabled: code === before }}
    >
      <CodeField label={t('code.title', 'HTML code')} value={code} onChange={setCode} height="min(420px, 55dvh)" />
      {instead && /<script\b/i.test(code) && <output className="block pt-2 text-sm text-amber-text">{instead}</output>}
      {problem && (
        <p role="alert" className="pt-2 text-sm text-red-text">
          {problem}
        </p>
      )}
      <div className="flex gap-2 pt-3">
        <Button size="sm" icon={Copy} onClick={copy}>
          {t('code.copy', 'Copy {{type}}', { type: 'HTML' })}
        </Button>
        <Button size="sm" icon={Download} onClick={download}>
          {t('code.download', 'Download {{type}}', { type: 'HTML' })}
        </Button>
      </div>
    </Dialog>
  )
}
