/** How a design is asked for, with its content. At a glance nobody uses it yet. */
export const designPath = (id: string, isGlance = false) =>
  `projects-api?id=${encodeURIComponent(id)}${isGlance ? '&glance=true' : ''}`

export const designHeaders = { 'X-Split-Aware': 'true', 'X-Client-Version': '2.0.0' }
