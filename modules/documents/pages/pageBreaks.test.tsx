import { Plugin } from '@tiptap/pm/state'
import { expect, it, vi } from 'vitest'
import { openText } from '~/modules/documents/body/openText'
import { defaultPageSettings } from '~/shared/writing/document/pageSettings'
import { layOutPages, PageBreakSpacer } from './pageBreaks'

it('puts a text on its pages, also where writing together begins before all is measured', async () => {
  const letters = '<section><p>One</p></section><section><p>Two</p></section>'
  const editor = openText(letters, { element: document.createElement('div'), extensions: [PageBreakSpacer] })
  layOutPages(editor, defaultPageSettings)
  editor.registerPlugin(new Plugin({}))
  await vi.waitFor(() => expect(editor.storage.pageBreakSpacer.pages.get().count).toBe(2))
  editor.destroy()
})
