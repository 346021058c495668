import type { Editor } from '@tiptap/core'
import { Check, Unlink } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import { readTypedLink } from '~/shared/writing/typedLink'

type Props = { editor: Editor; onDone: () => void }

/** Where the chosen text leads. */
export function LinkField({ editor, onDone }: Props) {
  const { t } = useTranslation('writing')
  const present: string = editor.getAttributes('link').href ?? ''
  const [typed, setTyped] = useState(present)
  const [isRefused, setRefused] = useState(false)
  const text = () => editor.chain().focus().extendMarkRange('link')
  const remove = () => {
    text().unsetLink().run()
    onDone()
  }
  const apply = () => {
    if (!typed.trim()) return remove()
    const href = readTypedLink(typed)
    if (!href) return setRefused(true)
    if (editor.state.selection.empty && !present)
      editor.commands.insertContent({ type: 'text', text: typed.trim(), marks: [{ type: 'link', attrs: { href } }] })
    else text().setLink({ href }).run()
    return onDone()
  }
  const press = (event: KeyboardEvent) => {
    if (event.key === 'Enter') apply()
    else if (event.key === 'Escape') {
      editor.commands.focus()
      onDone()
    } else return
    event.preventDefault()
    event.stopPropagation()
  }
  return (
    <>
      <div className="w-60">
        <Input
          size="sm"
          autoFocus
          aria-label={t('address', 'Address')}
          placeholder="halden.example"
          aria-invalid={isRefused || undefined}
          value={typed}
          onChange={(text) => {
            setTyped(text)
            setRefused(false)
          }}
          onKeyDown={press}
        />
      </div>
      {isRefused && (
        <span role="alert" className="px-1 text-xs text-red-text">
          {t('composer.invalidUrl', 'Please enter a valid URL')}
        </span>
      )}
      <IconButton size="sm" icon={Check} label={t('apply', 'Apply')} onClick={apply} />
      {present && <IconButton size="sm" icon={Unlink} label={t('unlink', 'Remove link')} onClick={remove} />}
    </>
  )
}
