import { useRef } from 'react'
import { deviceMedia } from '~/shared/builder/stage/builderView'
import { useObservable } from '~/shared/editor/observable'
import { usePageEditor, useSelectedPart } from '~/shared/builder/pageEditor'

type Style = Record<string, string>

/** How the chosen part looks on the device in view, and how that is changed. */
export function usePartStyle() {
  const { view, pages, kind } = usePageEditor()
  const { builder, part } = useSelectedPart()
  const device = useObservable(view.device)
  const tried = useRef<Style>({})
  const element = part?.getEl()
  const computed = element?.ownerDocument.defaultView?.getComputedStyle(element)

  /** What is set for it alone on one device. */
  const own = (on = device): Style => {
    if (kind === 'newsletter') return { ...(part?.getStyle() as Style | undefined) }
    const rule = part && builder?.Css.getIdRule(part.getId(), { mediaText: deviceMedia[on] })
    return { ...(rule?.getStyle() as Style | undefined) }
  }
  const set = (style: Style, on = device) => {
    tried.current = {}
    if (!part || !builder) return
    for (const name of Object.keys(style)) element?.style.removeProperty(name)
    const next = Object.entries({ ...own(on), ...style }).filter(([, value]) => value !== '')
    if (kind === 'newsletter') part.setStyle(Object.fromEntries(next))
    else builder.Css.setIdRule(part.getId(), Object.fromEntries(next), { mediaText: deviceMedia[on] })
    pages.changes.set(pages.changes.get() + 1)
  }
  return {
    part,
    device,
    own,
    set,
    /** As it is shown, wherever that is decided. */
    read: (name: string) => tried.current[name] ?? computed?.getPropertyValue(name) ?? '',
    /** Shows it at once, without a step that can be undone: a slider passes many values. */
    preview(style: Style) {
      Object.assign(tried.current, style)
      for (const [name, value] of Object.entries(style)) element?.style.setProperty(name, value)
      pages.changes.set(pages.changes.get() + 1)
    },
    commit() {
      if (Object.keys(tried.current).length > 0) set(tried.current)
    },
  }
}

export type PartStyle = ReturnType<typeof usePartStyle>
