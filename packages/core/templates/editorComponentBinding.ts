/** A component as the page builder stores it. */
export type EditorComponent = {
  type?: string
  content?: string
  attributes?: Record<string, string>
  style?: Record<string, string>
  components?: EditorComponent[] | string
}

/** Reads and changes one component, without its caller knowing how it is laid out. */
export type EditorComponentBinding = {
  id: string
  type: string
  tag: string
  source: string
  binding: string
  component: EditorComponent
  getText: () => string
  setText: (text: string) => void
  getImageSrc: () => string
  setImageSrc: (source: string) => void
  getColor: () => string
  setColor: (color: string) => void
}

/** The builder keeps the words of a text component in a child of their own. */
function textChild({ components }: EditorComponent): EditorComponent | undefined {
  return Array.isArray(components) ? components.find(({ type }) => type === 'textnode') : undefined
}

export function bindEditorComponent(id: string, component: EditorComponent): EditorComponentBinding {
  const attribute = (name: string) => component.attributes?.[`data-field-${name}`] ?? ''
  const type = attribute('type')
  return {
    id,
    type,
    tag: attribute('tag'),
    source: attribute('source'),
    binding: attribute('binding'),
    component,
    getText: () => component.content || textChild(component)?.content || '',
    setText(text) {
      const holder = textChild(component) ?? component
      holder.content = text
    },
    getImageSrc: () => component.attributes?.src ?? '',
    setImageSrc(source) {
      component.attributes = { ...component.attributes, src: source }
      if (component.style?.['background-image']) component.style['background-image'] = `url(${source})`
    },
    getColor: () => component.style?.color || component.style?.['background-color'] || '',
    setColor(color) {
      const property = type === 'color' || type === 'text' ? 'color' : 'background-color'
      component.style = { ...component.style, [property]: color }
    },
  }
}
