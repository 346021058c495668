/** How a design is asked for, with its content. */
export const designPath = (id: string) => `projects-api?id=${encodeURIComponent(id)}`

export const designHeaders = { 'X-Split-Aware': 'true', 'X-Client-Version': '2.0.0' }
