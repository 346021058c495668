/** The pictures of what can be begun, in the colours and shapes of the sample workspace. Each fills 480 × 320. */

const sand = '#ecdcc6'
const cream = '#f6efe2'
const pine = '#33483f'
const forest = '#24453c'
const clay = '#b9563a'
const sun = '#dd7343'
const ochre = '#c8913a'
const cobalt = '#31558c'
const navy = '#1f3f6e'
const sage = '#9fb8b2'
const rose = '#e9b9a6'
const mist = '#c6d3dc'
const accent = '#2843dc'

const outlines = {
  bottle: 'M84 10h32c-1 34-5 46 6 66 20 34 32 58 32 88 0 40-22 66-54 66s-54-26-54-66c0-30 12-54 32-88 11-20 7-32 6-66z',
  vase: 'M72 0h56c6 0 8 6 6 12-8 24-10 44-6 70 6 40 12 60 12 92 0 36-14 56-40 56s-40-20-40-56c0-32 6-52 12-92 4-26 2-46-6-70-2-6 0-12 6-12z',
  jar: 'M62 60h76c4 0 6 4 4 8l-6 10c24 18 36 44 36 74 0 46-26 78-72 78s-72-32-72-78c0-30 12-56 36-74l-6-10c-2-4 0-8 4-8z',
  bowl: 'M14 130h172c0 46-28 78-62 90v10H76v-10c-34-12-62-44-62-90z',
  cup: 'M54 120h92v64c0 28-16 46-46 46s-46-18-46-46z',
}

/** A pot that stands at a place, lit from the left. */
function pot(shape, x, base, scale, color, band) {
  const path = (fill, more = '') => `<path d="${outlines[shape]}" fill="${fill}" ${more}/>`
  const handle = `<path d="M146 136c34-8 40 46 0 44" fill="none" stroke="${color}" stroke-width="11"/>`
  return `<g transform="translate(${x - 100 * scale} ${base - 230 * scale}) scale(${scale})">
    ${shape === 'cup' ? handle : ''}${path(color)}${band ? path(band, 'clip-path="url(#band)"') : ''}
    ${path('#1b1410', 'opacity=".16" clip-path="url(#half)"')}</g>`
}

const box = (x, y, width, height, fill, radius = 0, more = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" fill="${fill}" ${more}/>`
const dot = (x, y, radius, fill, more = '') => `<circle cx="${x}" cy="${y}" r="${radius}" fill="${fill}" ${more}/>`
/** Lines of writing, as long as the numbers say. */
const lines = (x, y, widths, { fill = pine, height = 6, gap = 14, opacity = 0.35 } = {}) =>
  widths.map((width, row) => box(x, y + row * gap, width, height, fill, height / 2, `opacity="${opacity}"`)).join('')
const shade = (x, y, width, height, radius = 0) => box(x, y, width, height, '#1b1410', radius, 'opacity=".14"')
const turned = (degrees, x, y, content) => `<g transform="rotate(${degrees} ${x} ${y})">${content}</g>`
const inside = (id, shape, content) =>
  `<clipPath id="${id}">${shape}</clipPath><g clip-path="url(#${id})">${content}</g>`
const cursor = (x, y, fill) =>
  `<path transform="translate(${x} ${y}) scale(1.9)" d="M1 1l13 6-5.6 2.2L6 15z" fill="${fill}" stroke="#fff" stroke-width="1.3" stroke-linejoin="round"/>`

const handles = (x, y, width, height) =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="none" stroke="${accent}" stroke-width="3"/>` +
  [x, x + width]
    .flatMap((left) => [y, y + height].map((top) => [left, top]))
    .map(([left, top]) => box(left - 6, top - 6, 12, 12, '#fff', 3, `stroke="${accent}" stroke-width="3"`))
    .join('')

export const editorCards = {
  design: `${box(0, 0, 480, 320, sage)}
    ${shade(150, 38, 196, 252)}
    ${inside(
      'poster',
      box(142, 30, 196, 252, sand),
      `${box(142, 30, 196, 252, sand)}${dot(270, 104, 46, sun)}${box(142, 232, 196, 50, clay)}
       ${pot('vase', 182, 254, 0.68, pine)}${pot('jar', 232, 260, 0.48, cream, ochre)}${pot('bowl', 288, 264, 0.44, cobalt)}`,
    )}
    ${handles(218, 52, 104, 104)}${cursor(330, 164, accent)}
    ${[clay, ochre, cobalt, pine].map((color, row) => dot(72, 82 + row * 52, 18, color)).join('')}`,

  presentation: `${box(0, 0, 480, 320, forest)}
    ${box(84, 26, 312, 176, cream, 4)}
    ${box(108, 52, 110, 14, pine, 7)}${lines(108, 80, [92, 76])}
    ${box(108, 156, 22, 24, sage, 3)}${box(138, 140, 22, 40, ochre, 3)}${box(168, 118, 22, 62, sun, 3)}
    ${inside('slide', box(252, 26, 144, 176, rose, 4), `${box(252, 26, 144, 176, rose)}${dot(330, 104, 48, sun)}${box(252, 168, 144, 34, clay)}${pot('bottle', 324, 182, 0.56, cobalt)}`)}
    ${pot('jar', 72, 368, 0.62, clay)}${pot('bottle', 160, 384, 0.66, sage)}${pot('jar', 246, 374, 0.62, ochre, cream)}
    ${pot('vase', 330, 376, 0.62, sand)}${pot('jar', 412, 368, 0.62, cobalt)}`,

  'social-post': `${box(0, 0, 480, 320, rose)}${dot(392, 266, 96, '#dfa28c')}${dot(66, 40, 74, '#dfa28c')}
    ${shade(164, 30, 168, 320, 24)}${box(156, 22, 168, 320, navy, 24)}${box(166, 32, 148, 320, cream, 16)}
    ${dot(188, 56, 11, clay)}${lines(206, 48, [64, 40], { height: 5, gap: 11 })}
    ${inside('post', box(166, 78, 148, 148, mist), `${box(166, 78, 148, 148, ochre)}${dot(240, 150, 54, '#e2c27a')}${box(166, 196, 148, 30, clay)}${pot('cup', 236, 208, 0.76, cream, cobalt)}`)}
    ${lines(178, 252, [120, 92, 108])}
    <path transform="translate(306 52) scale(3.6)" d="M4 0h17a4 4 0 0 1 4 4v10a4 4 0 0 1-4 4H9l-5 5v-5a4 4 0 0 1-4-4V4a4 4 0 0 1 4-4z" fill="${sun}"/>
    <path transform="translate(329 66) scale(1.9)" d="M12 21C5 15 1 11.500 1 7a5.500 5.500 0 0 1 11-1.500A5.500 5.500 0 0 1 23 7c0 4.500-4 8-11 14z" fill="${cream}"/>`,

  document: `${box(0, 0, 480, 320, cobalt)}${box(0, 250, 480, 70, navy)}
    ${turned(7, 240, 180, box(138, 34, 204, 270, mist, 3))}
    ${shade(140, 38, 204, 282)}${box(132, 30, 204, 290, cream, 3)}
    ${box(156, 58, 104, 14, pine, 7)}${lines(156, 90, [154, 142, 150, 96])}
    ${inside('figure', box(156, 156, 74, 66, rose, 3), `${box(156, 156, 74, 66, rose)}${dot(204, 186, 20, sun)}${pot('bowl', 190, 216, 0.28, pine)}`)}
    ${lines(244, 160, [66, 58, 66, 48, 60])}${lines(156, 244, [154, 130])}
    ${turned(32, 380, 160, `${box(371, 62, 20, 150, ochre, 3)}${box(381, 62, 10, 150, '#1b1410', 0, 'opacity=".16"')}${box(371, 62, 20, 22, clay, 3)}<path d="M371 212h20l-10 30z" fill="${sand}"/><path d="M377.500 231.500h7L381 242z" fill="${navy}"/>`)}
    ${pot('cup', 66, 284, 0.72, sun)}`,

  sheet: `${box(0, 0, 480, 320, '#8ea27c')}
    ${shade(74, 44, 348, 300, 6)}${box(66, 36, 348, 300, cream, 6)}
    ${box(66, 36, 348, 36, pine, 6)}${box(66, 60, 348, 12, pine)}
    ${lines(92, 51, [48], { fill: cream, opacity: 0.9 })}${lines(196, 51, [34], { fill: cream, opacity: 0.9 })}${lines(276, 51, [34], { fill: cream, opacity: 0.9 })}${lines(356, 51, [34], { fill: cream, opacity: 0.9 })}
    ${[clay, ochre, sage, cobalt, sun]
      .map((color, row) => {
        const y = 72 + row * 48
        return `${box(66, y + 47, 348, 1.5, pine, 0, 'opacity=".18"')}${box(84, y + 10, 28, 28, color, 6)}${lines(122, y + 21, [[34, 42, 28, 38, 30][row]])}
        ${lines(196, y + 21, [[40, 28, 44, 34, 40][row]])}${lines(276, y + 21, [[28, 42, 34, 40, 30][row]])}`
      })
      .join('')}
    ${[172, 252, 332].map((x) => box(x, 72, 1.5, 260, pine, 0, 'opacity=".18"')).join('')}
    ${[48, 30, 62, 40, 54].map((width, row) => box(342, 86 + row * 48, width, 20, row === 2 ? sun : '#e2c27a', 3)).join('')}
    <rect x="332" y="168" width="82" height="48" fill="none" stroke="${accent}" stroke-width="3.500"/>${box(408, 210, 12, 12, accent, 2, 'stroke="#fff" stroke-width="2"')}`,

  website: `${box(0, 0, 480, 320, ochre)}${dot(430, 30, 90, '#d6a554')}
    ${shade(64, 50, 368, 300, 10)}
    ${inside(
      'page',
      box(56, 42, 368, 300, cream, 10),
      `${box(56, 42, 368, 300, cream)}${box(56, 42, 368, 30, pine)}${[clay, ochre, sage].map((color, at) => dot(76 + at * 18, 57, 5.5, color)).join('')}${box(150, 50, 180, 14, cream, 7, 'opacity=".22"')}
       ${box(56, 72, 368, 150, mist)}<path d="M262 222v-50a62 62 0 0 1 124 0v50z" fill="#eef1ee"/>${box(56, 206, 368, 16, '#7d97a8')}
       ${pot('bottle', 324, 212, 0.5, navy)}${pot('bowl', 374, 212, 0.28, sun)}
       ${box(82, 108, 126, 16, navy, 8)}${box(82, 132, 92, 16, navy, 8)}${box(82, 166, 64, 22, clay, 11)}
       ${[rose, sage, sand].map((color, at) => box(82 + at * 108, 240, 98, 90, color, 4)).join('')}
       ${pot('cup', 126, 316, 0.46, clay)}${pot('jar', 239, 316, 0.32, pine)}${pot('vase', 347, 316, 0.28, cobalt)}`,
    )}`,

  newsletter: `${box(0, 0, 480, 320, clay)}${dot(60, 300, 110, '#a84c32')}
    <path d="M104 152L240 52l136 100v140H104z" fill="#d9cbb3"/>
    ${shade(146, 30, 196, 230)}
    ${box(140, 24, 200, 240, cream, 3)}
    ${inside('letter', box(156, 40, 168, 84, sage), `${box(156, 40, 168, 84, forest)}${dot(188, 72, 24, sand)}${dot(188, 72, 10, ochre)}${dot(252, 100, 34, sage)}${dot(252, 100, 14, cream)}${dot(308, 58, 26, sun)}${dot(308, 58, 11, cream)}`)}
    ${box(156, 138, 96, 12, pine, 6)}${lines(156, 162, [168, 150])}
    <path d="M104 152l136 92 136-92v140a8 8 0 0 1-8 8H112a8 8 0 0 1-8-8z" fill="${sand}"/>
    <path d="M106 297l134-82 134 82a8 8 0 0 1-6 3H112a8 8 0 0 1-6-3z" fill="${cream}"/>
    ${dot(240, 244, 19, cobalt)}${dot(240, 244, 12, sage)}${dot(240, 244, 5, cream)}`,

  photo: `${box(0, 0, 480, 320, pine)}
    ${shade(88, 40, 320, 252)}${box(80, 32, 320, 252, cream, 3)}
    ${inside(
      'print',
      box(94, 46, 292, 224, rose),
      `${box(94, 46, 292, 224, rose)}${dot(292, 128, 62, sun)}${box(94, 220, 292, 50, '#d8927a')}
       ${pot('jar', 240, 246, 0.82, cobalt, cream)}${pot('cup', 336, 250, 0.5, cream)}${pot('bottle', 142, 246, 0.56, pine)}
       ${inside('before', box(94, 46, 146, 224, '#bbb'), `${box(94, 46, 146, 224, '#c9c7c2')}${box(94, 220, 146, 50, '#a5a39f')}${pot('jar', 240, 246, 0.82, '#77777a', '#e9e8e4')}${pot('bottle', 142, 246, 0.56, '#5a5c5b')}`)}`,
    )}
    ${box(238, 46, 4, 224, '#fff')}${dot(240, 158, 18, '#fff')}<path d="M235 151l-7 7 7 7M245 151l7 7-7 7" fill="none" stroke="${pine}" stroke-width="3.500" stroke-linecap="round" stroke-linejoin="round"/>`,

  video: `${box(0, 0, 480, 320, navy)}
    ${inside(
      'film',
      box(84, 24, 312, 176, sand, 8),
      `${box(84, 24, 312, 176, sand)}${dot(240, 112, 66, sun)}${box(84, 164, 312, 36, clay)}
       ${pot('vase', 132, 182, 0.56, pine)}${pot('jar', 350, 184, 0.5, cream, ochre)}`,
    )}
    <path d="M222 82c0-5 5-8 9-5l40 28c4 3 4 9 0 12l-40 28c-4 3-9 0-9-5z" fill="${cream}"/>
    ${box(40, 224, 130, 34, sun, 6)}${box(176, 224, 92, 34, ochre, 6)}${box(274, 224, 166, 34, sage, 6)}
    ${box(40, 266, 400, 30, '#31558c', 6)}
    ${Array.from({ length: 38 }, (_, at) => {
      const height = 5 + Math.abs(Math.sin(at * 1.3) * 12 + Math.cos(at * 0.4) * 5)
      return box(50 + at * 10.2, 281 - height / 2, 4, height, mist, 2)
    }).join('')}
    ${box(218, 216, 4, 92, '#fff', 2)}<path d="M208 208h24v10l-12 10-12-10z" fill="#fff"/>`,

  whiteboard: `${box(0, 0, 480, 320, sand)}
    ${Array.from({ length: 96 }, (_, at) => dot(20 + (at % 12) * 40, 20 + Math.floor(at / 12) * 40, 2, '#cdb997')).join('')}
    <path d="M158 96c40-30 74 18 118-8M98 164c0 50 40 78 92 76M346 150c12 44-4 78-62 90" fill="none" stroke="${pine}" stroke-width="5" stroke-linecap="round"/>
    <path d="M260 82l17 6-9 16M177 228l14 12-15 11M298 227l-15 13 17 9" fill="none" stroke="${pine}" stroke-width="5" stroke-linecap="round" stroke-linejoin="round"/>
    ${turned(-5, 96, 96, `${shade(50, 54, 104, 104)}${box(46, 48, 104, 104, '#e2c27a', 2)}${pot('jar', 98, 138, 0.38, clay, cream)}`)}
    ${turned(4, 346, 84, `${shade(294, 38, 104, 104)}${box(290, 32, 104, 104, sun, 2)}${lines(306, 54, [70, 56, 64], { fill: cream, opacity: 0.9, height: 8, gap: 20 })}`)}
    ${turned(-3, 238, 242, `${shade(202, 202, 84, 84)}${box(198, 196, 80, 84, sage, 2)}${dot(238, 238, 26, cream)}<path d="M226 239l9 9 16-20" fill="none" stroke="${pine}" stroke-width="7" stroke-linecap="round" stroke-linejoin="round"/>`)}
    ${cursor(376, 204, cobalt)}${box(398, 234, 56, 24, cobalt, 6)}${lines(408, 243, [36], { fill: cream, opacity: 0.9 })}`,

  canvas: `${box(0, 0, 480, 320, mist)}
    ${[0, 1, 2, 3, 4, 5].map((at) => `${shade(42 + (at % 3) * 140, 42 + Math.floor(at / 3) * 132, 116, 108)}${box(38 + (at % 3) * 140, 36 + Math.floor(at / 3) * 132, 116, 108, cream, 3)}`).join('')}
    ${box(38, 36, 116, 44, pine, 3)}${pot('bowl', 96, 80, 0.2, clay)}${lines(50, 94, [84, 60])}${box(50, 122, 40, 12, sun, 6)}
    ${box(190, 48, 44, 84, ochre, 3)}${pot('vase', 212, 126, 0.26, cobalt)}${lines(244, 56, [38, 30, 36, 22])}
    ${[0, 1, 2, 3].map((at) => box(330 + (at % 2) * 48, 48 + Math.floor(at / 2) * 44, 40, 36, [sage, rose, sand, ochre][at], 3)).join('')}
    ${lines(50, 182, [92, 92, 92, 60], { gap: 18, height: 8 })}${box(178, 168, 116, 108, clay, 3)}${pot('jar', 236, 262, 0.34, cream, clay)}
    ${box(330, 180, 88, 52, cobalt, 3)}${lines(330, 246, [80, 56])}
    <path d="M172 162h128v120H172z" fill="none" stroke="${accent}" stroke-width="4"/>
    ${[
      [172, 162],
      [300, 162],
      [172, 282],
      [300, 282],
    ]
      .map(([x, y]) => `<path d="M${x - 6} ${y - 6}h12v12h-12z" fill="#fff" stroke="${accent}" stroke-width="3"/>`)
      .join('')}
    ${cursor(322, 262, navy)}`,

  'manage-pdf': `${box(0, 0, 480, 320, mist)}
    ${turned(-12, 170, 170, `${box(92, 60, 130, 170, cream, 3)}${inside('picture', box(104, 72, 106, 92, ochre), `${box(104, 72, 106, 92, ochre)}${dot(166, 112, 30, '#e2c27a')}${pot('bowl', 156, 156, 0.38, clay)}`)}${lines(104, 178, [100, 76])}`)}
    ${turned(12, 310, 170, `${box(258, 60, 130, 170, cream, 3)}${box(272, 78, 64, 12, cobalt, 6)}${lines(272, 104, [100, 86, 96, 60, 92, 80])}`)}
    ${shade(176, 36, 136, 230)}<path d="M170 28h98l38 38v200H170z" fill="${clay}"/><path d="M268 28l38 38h-38z" fill="#e0917a"/>
    <path d="M238 84v66M210 126l28 28 28-28" fill="none" stroke="${cream}" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/>
    <path d="M56 196h88l20 32h152l20-32h88v92a12 12 0 0 1-12 12H68a12 12 0 0 1-12-12z" fill="${navy}"/>
    <path d="M240 228h76l20-32h88v92a12 12 0 0 1-12 12H240z" fill="#1b1410" opacity=".16"/>`,

  'pdf-remake': `${box(0, 0, 480, 320, forest)}${dot(410, 40, 96, '#2d5247')}
    ${turned(-7, 130, 170, `${shade(58, 60, 150, 208)}${box(52, 52, 150, 208, '#e9e8e4', 3)}${box(70, 74, 80, 10, '#77777a', 5)}${lines(70, 98, [112, 104, 110, 70, 112, 96, 108, 60], { fill: '#5a5c5b' })}`)}
    ${shade(250, 34, 184, 256)}${box(242, 26, 184, 256, cream, 3)}
    ${inside('remade', box(242, 26, 184, 108, rose), `${box(242, 26, 184, 108, rose)}${dot(376, 74, 40, sun)}${box(242, 116, 184, 18, clay)}${pot('bottle', 372, 126, 0.4, cobalt)}`)}
    ${box(262, 52, 74, 14, navy, 7)}${box(262, 74, 50, 14, navy, 7)}${lines(262, 156, [144, 132, 140, 90])}${box(262, 222, 66, 22, clay, 11)}${lines(262, 256, [100])}
    <path d="M214 96c4 30 12 38 42 42-30 4-38 12-42 42-4-30-12-38-42-42 30-4 38-12 42-42z" fill="${ochre}" stroke="${cream}" stroke-width="5"/>`,

  'screen-film': `${box(0, 0, 480, 320, '#7d97a8')}${dot(90, 60, 100, '#8ba4b4')}
    ${box(72, 30, 336, 224, navy, 14)}
    ${inside(
      'desk',
      box(86, 44, 308, 196, cream, 4),
      `${box(86, 44, 308, 196, sand)}${box(86, 44, 78, 196, pine)}${lines(100, 64, [46, 38, 44, 32], { fill: cream, opacity: 0.6, gap: 20 })}
      ${box(184, 64, 92, 70, cream, 4)}${box(288, 64, 92, 70, cream, 4)}${pot('jar', 230, 126, 0.26, clay, cream)}${pot('bottle', 334, 126, 0.24, cobalt)}${box(184, 148, 92, 70, cream, 4)}${lines(196, 164, [66, 54, 60])}`,
    )}
    <path d="M34 254h412l-16 24a12 12 0 0 1-10 5H60a12 12 0 0 1-10-5z" fill="${mist}"/>
    ${inside('face', dot(356, 196, 58, ochre), `${dot(356, 196, 58, ochre)}<ellipse cx="356" cy="266" rx="50" ry="40" fill="${cobalt}"/><path d="M324 222c-8-74 72-74 64 0z" fill="#3a2620"/>${box(345, 206, 22, 30, '#a8664a', 10)}${box(333, 164, 46, 54, '#c98a68', 23)}<path d="M330 190c0-34 52-34 52 0-14-1-26-7-32-17-3 8-10 15-20 17z" fill="#3a2620"/>${dot(347, 194, 2.6, '#3a2620')}${dot(365, 194, 2.6, '#3a2620')}<path d="M348 204c4 5 12 5 16 0" fill="none" stroke="#3a2620" stroke-width="2.6" stroke-linecap="round"/>`)}
    <circle cx="356" cy="196" r="58" fill="none" stroke="${cream}" stroke-width="7"/>
    ${box(190, 14, 100, 36, '#0f172a', 18)}${dot(211, 32, 8, '#e5484d')}${lines(228, 29, [42], { fill: cream, opacity: 0.9 })}`,
}

export const pictureOf = (
  name,
) => `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 480 320" width="480" height="320">
  <clipPath id="half"><path d="M100 0h100v240H100z"/></clipPath><clipPath id="band"><path d="M0 118h200v42H0z"/></clipPath>
  ${editorCards[name]}</svg>`
