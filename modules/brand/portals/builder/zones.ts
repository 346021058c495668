import type { PortalBlock, PortalSection, PortalZone } from '~/packages/core/portals/portal'

/** A section more, at a place of its zone or at the end. */
export const addPortalSection = (
  zones: PortalZone[],
  zoneId: string,
  section: PortalSection,
  place = Infinity,
): PortalZone[] =>
  zones.map((zone) => (zone.id === zoneId ? { ...zone, sections: zone.sections.toSpliced(place, 0, section) } : zone))

export const removePortalSection = (zones: PortalZone[], id: string): PortalZone[] =>
  zones.map((zone) =>
    zone.sections.some((section) => section.id === id)
      ? { ...zone, sections: zone.sections.filter((section) => section.id !== id) }
      : zone,
  )

/** One place up or down. At the edge of its zone a section goes on into the next one. */
export function movePortalSection(zones: PortalZone[], id: string, step: 1 | -1): PortalZone[] {
  const at = zones.findIndex(({ sections }) => sections.some((section) => section.id === id))
  const zone = zones[at]
  const place = zone?.sections.findIndex((section) => section.id === id) ?? -1
  const section = zone?.sections[place]
  if (!zone || !section) return zones
  const next = place + step
  const without = removePortalSection(zones, id)
  if (next >= 0 && next < zone.sections.length) return addPortalSection(without, zone.id, section, next)
  const neighbour = zones[at + step]
  if (!neighbour) return zones
  return addPortalSection(without, neighbour.id, section, step === 1 ? 0 : undefined)
}

/** Changes the named keys of what a block says; all others stay. */
export const changePortalBlock = (zones: PortalZone[], id: string, content: PortalBlock['content']): PortalZone[] =>
  zones.map((zone) => ({
    ...zone,
    sections: zone.sections.map((section) =>
      section.blocks.some((block) => block.id === id)
        ? {
            ...section,
            blocks: section.blocks.map((block) =>
              block.id === id ? { ...block, content: { ...block.content, ...content } } : block,
            ),
          }
        : section,
    ),
  }))

/** The same page for another portal. Its parts get ids of their own, also where buttons lead to them. */
export function copyZones(zones: PortalZone[]): PortalZone[] {
  const ids = zones.flatMap(({ id, sections }) => [
    id,
    ...sections.flatMap((section) => [section.id, ...section.blocks.map((block) => block.id)]),
  ])
  return JSON.parse(ids.reduce((text, id) => text.replaceAll(id, crypto.randomUUID()), JSON.stringify(zones)))
}

export const findBlock = (zones: PortalZone[], id: string | undefined) =>
  zones
    .flatMap(({ sections }) => sections.flatMap((section) => section.blocks.map((block) => ({ section, block }))))
    .find(({ block }) => block.id === id)
