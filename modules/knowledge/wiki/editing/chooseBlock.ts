import { chooseFile } from '~/shared/files/chooseFile'
import type { BlockType } from '~/modules/knowledge/wiki/page/blocks'
import { insertBlocks, turnInto } from '~/modules/knowledge/wiki/page/blockCommands'
import type { PageEditor } from './pageEditor'

/** Makes a line what was chosen in a menu. What holds no text comes after a line with text, and in the place of an empty one. */
export function chooseBlock(editor: PageEditor, ids: string[], type: BlockType): void {
  const [id] = ids
  if (!id) return
  const { page } = editor
  if (type === 'picture') chooseFile('image/*', (file) => editor.addPictures(id, [file]))
  else if (type === 'divider') insertBlocks(page, id, [{ block_type: type, content: {} }], 'New block')
  else if (type === 'table') {
    const empty = ['', '', '']
    insertBlocks(page, id, [{ block_type: type, content: { headers: empty, rows: [empty, empty] } }], 'Table')
  } else if (type === 'database') {
    void import('~/modules/knowledge/databases/addDatabase')
      .then((file) => file.addDatabase(editor.pageId))
      .then((content) => content && insertBlocks(page, id, [{ block_type: type, content }], 'Database'))
  } else turnInto(page, ids, type)
}
