import { unpack } from '~/packages/core/files/unpack'

export type OfficePackage = {
  /** The root of a part; nothing where there is none, or it is no XML. */
  xml: (path: string) => Element | undefined
  file: (path: string) => Uint8Array<ArrayBuffer> | undefined
  /** Where the references of a part lead, by their ids. */
  targets: (path: string) => Map<string, string>
  /** The first part of a kind that another one refers to. */
  related: (path: string, kind: string) => string | undefined
}

export const childrenOf = (element: Element | undefined, name: string): Element[] =>
  Array.from(element?.children ?? []).filter((child) => child.localName === name)

/** One step down for each name. */
export const childAt = (element: Element | undefined, ...names: string[]): Element | undefined =>
  names.reduce<Element | undefined>((found, name) => childrenOf(found, name)[0], element)

/** All elements of a name below one, however deep. */
export const allWithin = (element: Element | undefined, name: string): Element[] =>
  Array.from(element?.getElementsByTagName('*') ?? []).filter(({ localName }) => localName === name)

/** An attribute, whatever stands for its namespace in this file. */
export const attributeOf = (element: Element | undefined, name: string): string | undefined =>
  Array.from(element?.attributes ?? []).find((one) => one.name.slice(one.name.indexOf(':') + 1) === name)?.value

export function numberOf(element: Element | undefined, name: string): number | undefined {
  const value = element?.getAttribute(name)
  return value && Number.isFinite(Number(value)) ? Number(value) : undefined
}

const folderOf = (path: string) => path.slice(0, path.lastIndexOf('/') + 1)
const fullPath = (target: string, from: string) => new URL(target, `file:///${folderOf(from)}`).pathname.slice(1)

/** Throws for a file that is no such package, and `TooMuch` for one that would fill the memory. */
export async function openOfficePackage(file: Blob): Promise<OfficePackage> {
  const files = await unpack(file)
  const parsed = new Map<string, Element | undefined>()

  function xml(path: string): Element | undefined {
    if (parsed.has(path)) return parsed.get(path)
    const bytes = files[path]
    const markup = bytes && new TextDecoder().decode(bytes)
    // No such file names entities: they could lead out of it, or grow without end.
    const isPlain = markup && !/<!(?:DOCTYPE|ENTITY)/i.test(markup)
    const root = isPlain ? new DOMParser().parseFromString(markup, 'text/xml').documentElement : undefined
    const isBroken = !root || root.getElementsByTagName('parsererror').length > 0
    parsed.set(path, isBroken ? undefined : root)
    return parsed.get(path)
  }

  function relations(path: string) {
    const name = path.slice(folderOf(path).length)
    return childrenOf(xml(`${folderOf(path)}_rels/${name}.rels`), 'Relationship').map((relation) => ({
      id: relation.getAttribute('Id') ?? '',
      kind: relation.getAttribute('Type')?.split('/').at(-1),
      // Links lead out of the file.
      target:
        relation.getAttribute('TargetMode') === 'External'
          ? (relation.getAttribute('Target') ?? '')
          : fullPath(relation.getAttribute('Target') ?? '', path),
    }))
  }

  return {
    xml,
    file: (path) => files[path] && new Uint8Array(files[path]),
    targets: (path) => new Map(relations(path).map(({ id, target }) => [id, target])),
    related: (path, kind) => relations(path).find((relation) => relation.kind === kind)?.target,
  }
}
