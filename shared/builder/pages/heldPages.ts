import type { Editor } from 'grapesjs'
import type { Json } from '~/packages/db/database.types'
import { cleanBuiltMarkup, cleanComponent } from '~/shared/builder/cleanBuilt'
import { belongsTo, type BuiltPage, type BuiltPages, idsIn, isOfPart } from './builtPages'
import { withWritten, type Written, writtenNow } from './writtenNow'

const plain = (value: unknown): Json => JSON.parse(JSON.stringify(value ?? null))

/** The builder makes an empty rule for every part that is chosen. */
const hasStyle = (rule: Json) => typeof rule === 'object' && rule !== null && 'style' in rule

function readPage(builder: Editor, page: BuiltPage, rules: Json[], written: Written | undefined): BuiltPage {
  const body = builder.Pages.get(page.id)?.getMainComponent()
  if (!body) return page
  const component = cleanComponent(written ? withWritten(plain(body), written) : plain(body))
  const ids = idsIn(component)
  return {
    ...page,
    component,
    styles: rules.filter((rule) => belongsTo(rule, ids) && hasStyle(rule)),
    html: cleanBuiltMarkup(body.getInnerHTML()),
  }
}

/** The pages that a builder holds: those that somebody has looked at, so that all others cost no time. */
export function createHeldPages() {
  const held = new Set<string>()

  function hold(builder: Editor, page: BuiltPage | undefined): void {
    if (!page || held.has(page.id)) return
    const [component, styles] = [plain(page.component) as string, plain(page.styles) as []]
    builder.Pages.add({ id: page.id, name: page.name, component, styles })
    held.add(page.id)
  }

  return {
    hold,
    forget: () => held.clear(),
    ids: () => [...held],

    /** Takes a page away, which is read anew once somebody looks at it. */
    letGo(builder: Editor, id: string): void {
      const page = builder.Pages.get(id)
      if (!page || !held.delete(id)) return
      const ids = idsIn(plain(page.getMainComponent()))
      for (const rule of builder.Css.getRules()) if (belongsTo(plain(rule), ids)) builder.Css.remove(rule)
      builder.Pages.remove(page)
    },

    /** Begins anew with one page of these in view. */
    load(builder: Editor, { pages, styles }: BuiltPages, id: string): void {
      held.clear()
      builder.select()
      const former = builder.Pages.getAll()
      builder.Css.clear()
      builder.Css.addCollection(typeof styles === 'string' ? styles : (plain(styles) as []))
      for (const page of former) page.set('id', `former-${page.getId()}`)
      hold(
        builder,
        pages.find((page) => page.id === id),
      )
      builder.Pages.select(id)
      for (const page of former) builder.Pages.remove(page)
      builder.UndoManager.clear()
    },

    /** As they are now, where somebody has worked on them; all others exactly as they were stored. */
    read(builder: Editor, known: BuiltPages, touched: ReadonlySet<string>): BuiltPages {
      const rules: Json[] = builder.Css.getRules().map(plain)
      const written = writtenNow(builder)
      const pages = known.pages.map((page) =>
        touched.has(page.id) && held.has(page.id) ? readPage(builder, page, rules, written) : page,
      )
      return { pages, styles: rules.filter((rule) => !isOfPart(rule)) }
    },
  }
}
