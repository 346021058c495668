import { useMutation, useQueryClient } from '@tanstack/react-query'
import type { Component, Editor } from 'grapesjs'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { partName } from '~/shared/builder/parts/partNames'
import { cleanBuiltMarkup } from '~/shared/builder/cleanBuilt'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { savedPageBlocksKey, savePageBlock } from './savedBlocksData'

/** A part with the styles that it needs to look the same elsewhere. */
function partWithStyles(builder: Editor, part: Component) {
  const css = builder.CodeManager.getCode(part, 'css', { cssc: builder.Css, onlyMatched: true })
  return { html_content: cleanBuiltMarkup(part.toHTML()), css_content: String(css ?? '') }
}

/** Keeps a part of a page to be put on others. */
export function KeepBlockDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('builder')
  const editor = usePageEditor()
  const queryClient = useQueryClient()
  const builder = editor.pages.builder.get()
  const part = editor.pages.selected.get()
  const [name, setName] = useState(() => (part ? partName(part) : ''))
  const [id] = useState(() => crypto.randomUUID())
  const save = useMutation({
    mutationFn: async () => {
      if (builder && part) await savePageBlock(editor, { id, name: name.trim(), ...partWithStyles(builder, part) })
    },
    meta: { failureTitle: t('keep.failed', 'The block could not be saved') },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: [savedPageBlocksKey] })
      showToast({ title: t('keep.done', '“{{name}}” is among your blocks', { name: name.trim() }) })
      onClose()
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('keep.title', 'Save as a block')}
      text={t('keep.text', 'Everybody who builds pages here finds it under Add.')}
      onClose={onClose}
      action={{
        label: t('keep.action', 'Save block'),
        onClick: () => save.mutate(),
        loading: save.isPending,
        disabled: !name.trim(),
      }}
    >
      <TextField label={t('keep.name', 'Name')} value={name} onChange={setName} maxLength={80} autoFocus />
    </Dialog>
  )
}
