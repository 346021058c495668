/*
 * Checks that a binding writes text, picture and colour to the place where the component already
 * keeps them, by reading the plain component object afterwards.
 */
import { expect, it } from 'vitest'
import { bindEditorComponent, type EditorComponent } from './editorComponentBinding'

it('changes text, picture and colour where the builder keeps them', () => {
  const title: EditorComponent = {
    attributes: { 'data-field-type': 'text' },
    components: [{ type: 'textnode', content: 'Old' }],
  }
  const heading = bindEditorComponent('title', title)
  heading.setText('Spring fair')
  // The declared type "text" sends the colour to `color`; without it, the colour would land in
  // `background-color`.
  heading.setColor('#2843dc')
  expect([heading.getText(), title.content, title.style]).toEqual(['Spring fair', undefined, { color: '#2843dc' }])

  const photo: EditorComponent = { style: { 'background-image': 'url(/old.webp)' } }
  bindEditorComponent('photo', photo).setImageSrc('/new.webp')
  expect(photo).toEqual({ attributes: { src: '/new.webp' }, style: { 'background-image': 'url(/new.webp)' } })
})
