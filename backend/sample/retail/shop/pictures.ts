/**
 * Draws the goods as SVG text on a square of 300 by 300, from a few colours each. Dishes seen from
 * above are two circles with an optional topping, while mugs, bowls, bottles and jars pass a path
 * to `standing`, which adds table, shade and handle. Both ways end in `drawing`, which puts the
 * background underneath. Later elements cover earlier ones, so the order of the pieces matters.
 */
const drawing = (ground: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 300 300"><rect width="300" height="300" fill="${ground}"/>${content}</svg>`

/**
 * Sits in the middle of the square unless told otherwise. Toppings pass their own places, and one
 * that gives only `x` stays at half height.
 */
const circle = (radius: number, fill: string, x = 150, y = 150) =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}"/>`

/** A cup or a plate from above. */
export const fromAbove = (ground: string, rim: string, inside: string, content = '') =>
  drawing(ground, circle(112, rim) + circle(78, inside) + content)

/** Something on a table, its far side in the shade. */
function standing(ground: string, table: string, place: string, shape: string, color: string, handle = '') {
  // The clip is measured in the coordinates of the group that uses it, so it moves and scales with
  // the shape. It begins at x = 100, the middle of bowl, bottle and jar.
  const shade = `<clipPath id="far"><rect x="100" y="-10" width="120" height="260"/></clipPath>`
  // The same path is painted twice, the second time as a thin dark layer that the clip keeps to
  // the right side.
  const body = `<path d="${shape}" fill="${color}"/><path d="${shape}" fill="#1b1410" opacity=".16" clip-path="url(#far)"/>`
  const held = handle && `<path d="${handle}" fill="none" stroke="${color}" stroke-width="11"/>`
  // The handle comes before the body, which hides its ends.
  return drawing(
    ground,
    `<rect y="238" width="300" height="62" fill="${table}"/>${shade}<g transform="${place}">${held}${body}</g>`,
  )
}

/**
 * The scale applies before the shift. The shapes here all end at y = 230, so the foot of the mug
 * lands at 230 * 1.1 + 2 = 255, below the table edge at 238. Its body sits a little left of the
 * middle, leaving room for the handle.
 */
export const mug = (ground: string, table: string, color: string) =>
  standing(
    ground,
    table,
    'translate(42 2) scale(1.1)',
    'M46 120h92v64c0 28-16 46-46 46s-46-18-46-46z',
    color,
    'M138 136c34-8 40 46 0 44',
  )
export const bowl = (ground: string, table: string, color: string) =>
  standing(
    ground,
    table,
    'translate(40 2) scale(1.1)',
    'M14 130h172c0 46-28 78-62 90v10H76v-10c-34-12-62-44-62-90z',
    color,
  )
export const bottle = (ground: string, table: string, color: string) =>
  standing(
    ground,
    table,
    'translate(56 34) scale(.95)',
    'M84 10h32c-1 34-5 46 6 66 20 34 32 58 32 88 0 40-22 66-54 66s-54-26-54-66c0-30 12-54 32-88 11-20 7-32 6-66z',
    color,
  )
export const jar = (ground: string, table: string, color: string) =>
  standing(
    ground,
    table,
    'translate(44 4) scale(1.06)',
    'M62 60h76c4 0 6 4 4 8l-6 10c24 18 36 44 36 74 0 46-26 78-72 78s-72-32-72-78c0-30 12-56 36-74l-6-10c-2-4 0-8 4-8z',
    color,
  )

export const milk = '<path d="M150 108c22-20 50 6 28 32l-28 30-28-30c-22-26 6-52 28-32z" fill="#f2e3cf"/>'
export const swirl =
  '<path d="M150 150c0-14 22-14 22 4s-30 26-46 6 0-54 32-52 50 34 40 62" fill="none" stroke="#8b5328" stroke-width="9" stroke-linecap="round"/>'
export const slice =
  '<path d="M92 186l96-86c18 8 28 28 26 48z" fill="#e3b062"/><path d="M92 186l122-38v16L92 202z" fill="#b97a35"/>'
/**
 * Worked out while the module loads, as are `leaves` and `crumbs`, so `circle` has to be declared
 * above them.
 */
export const toast = `<rect x="88" y="104" width="124" height="92" rx="26" fill="#d9a566"/><rect x="100" y="116" width="100" height="68" rx="18" fill="#b9563a"/>${circle(13, '#f5eee2', 132)}${circle(13, '#f5eee2', 168, 142)}`
export const leaves = `${circle(20, '#b9563a', 122, 132)}${circle(18, '#c8913a', 176, 164)}${circle(14, '#efe6d4', 170, 116)}${circle(15, '#efe6d4', 130, 182)}`
export const crumbs = `${circle(9, '#5a3a24', 128, 134)}${circle(9, '#5a3a24', 168, 146)}${circle(8, '#5a3a24', 142, 174)}`
