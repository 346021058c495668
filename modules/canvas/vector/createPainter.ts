/*
 * Turns a list of parts into numbers in a float texture and paints them with WebGL 2, without
 * vertex buffers. `take` flattens the parts into figures, writes each one's numbers and groups
 * neighbours into batches that need one program and one set of pictures. `draw` then only sets the
 * view and issues one call per batch, so panning and zooming need no new `take`. Batches keep the
 * order of the figures, since later ones are painted over earlier ones.
 */
import type { Matrix } from '~/shared/drawing/vectors/geometry'
import type { Color, Figure, Part } from './scene'
import { visitFigures } from './scene'
import { blends, type Contents, figuresInRow, fragmentShader, pictureUnits, stride, vertexShader } from './shaders'

const none: Color = [0, 0, 0, 0]

/**
 * `from` is the index of the first figure in the float texture. The position of a picture in
 * `pictures` is also its texture unit, and a `blend` of 0 means plain painting.
 */
type Batch = { from: number; count: number; pictures: WebGLTexture[]; blend: number }
export type View = { panX: number; panY: number; zoom: number; width: number; height: number; density: number }

function compile(gl: WebGL2RenderingContext, contents: Contents): WebGLProgram {
  const program = gl.createProgram()
  for (const [kind, source] of [
    [gl.VERTEX_SHADER, vertexShader],
    [gl.FRAGMENT_SHADER, fragmentShader(contents)],
  ] as const) {
    const shader = gl.createShader(kind)
    if (!shader) throw new Error('No room for a shader')
    gl.shaderSource(shader, source)
    gl.compileShader(shader)
    gl.attachShader(program, shader)
  }
  gl.linkProgram(program)
  // A shader that didn't compile also makes linking fail, so this one check covers both, and the
  // shaders' logs tell which it was.
  if (!gl.getProgramParameter(program, gl.LINK_STATUS)) {
    const logs = gl.getAttachedShaders(program)?.map((shader) => gl.getShaderInfoLog(shader)) ?? []
    throw new Error([gl.getProgramInfoLog(program), ...logs].join(' '))
  }
  return program
}

function createProgram(gl: WebGL2RenderingContext, contents: Contents) {
  const program = compile(gl, contents)
  const place = (name: string) => gl.getUniformLocation(program, name)
  gl.useProgram(program)
  // Uniforms stay with their program, so the units are set once: pictures from 0 up, then the
  // ground, then the figures.
  gl.uniform1iv(
    place('pictures'),
    Array.from({ length: pictureUnits }, (_, unit) => unit),
  )
  gl.uniform1i(place('ground'), pictureUnits)
  gl.uniform1i(place('figures'), pictureUnits + 1)
  return { program, view: place('view'), size: place('size'), blend: place('blend'), first: place('first') }
}

/** Draws parts with the graphics card. Fails where the browser can't. */
export function createPainter(canvas: HTMLCanvasElement, ground: Color) {
  const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, powerPreference: 'high-performance' })
  if (!gl) throw new Error('This browser has no WebGL 2')
  const programs = {
    shapes: createProgram(gl, 'shapes'),
    pictures: createProgram(gl, 'pictures'),
    mixed: createProgram(gl, 'mixed'),
  }
  const below = gl.createTexture()
  const figures = gl.createTexture()
  const row = stride * figuresInRow
  let data = new Float32Array(row)
  let batches: Batch[] = []

  // The figures keep this unit for good. `draw` never binds them again, so nothing else may be
  // bound here.
  gl.activeTexture(gl.TEXTURE0 + pictureUnits + 1)
  gl.bindTexture(gl.TEXTURE_2D, figures)
  for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER])
    gl.texParameteri(gl.TEXTURE_2D, filter, gl.NEAREST)
  gl.enable(gl.BLEND)
  // Expects colours already multiplied by their alpha, which is why uploaded drawings are
  // premultiplied below.
  gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA)
  gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true)

  function write(at: number, figure: Figure, { a, b, c, d, e, f }: Matrix, opacity: number, unit: number): void {
    const { x, y, width, height, kind, radius = 0, lineWidth = 0 } = figure
    const [fill, line] = [figure.fill ?? none, figure.line ?? none]
    const values = [a, b, c, d, e, f, 0, 0, x, y, width, height]
    // A picture has no fill of its own, so its alpha slot carries just the opacity.
    values.push(fill[0], fill[1], fill[2], kind === 'picture' ? opacity : fill[3] * opacity)
    values.push(line[0], line[1], line[2], line[3] * opacity)
    // These four complete 24 numbers, or six texels of four. Their order has to match what the
    // shaders read, and a unit of -1 stands for no picture.
    values.push(kind === 'ellipse' ? 1 : 0, radius, lineWidth, unit)
    data.set(values, at * stride)
  }

  /** What is mixed with the ground is drawn alone, as the ground has to be known. */
  function batchFor(index: number, blend: number, picture: WebGLTexture | undefined): Batch {
    const last = batches.at(-1)
    const isKnown = !picture || !!last?.pictures.includes(picture)
    // A figure joins the last batch only if neither is mixed and its picture is already there or a
    // unit is free. A mixed figure therefore also ends the batch before it.
    if (last && !blend && !last.blend && (isKnown || last.pictures.length < pictureUnits)) return last
    const batch = { from: index, count: 0, pictures: [], blend }
    batches.push(batch)
    return batch
  }

  return {
    gl,
    /** Takes in what the parts are now. Afterwards any view of them costs the same. */
    take(parts: Part[]): void {
      batches = []
      let count = 0
      for (const part of parts) {
        visitFigures(part, (figure, matrix, opacity, blend) => {
          // What can't be seen is skipped before `count` moves on, so indexes stay without gaps
          // and each batch is one unbroken run.
          if (opacity <= 0 || (figure.kind === 'picture' && !figure.picture)) return
          // Doubling keeps the length a whole number of rows, so the upload below can include a
          // last row that is partly filled.
          if ((count + 1) * stride > data.length) {
            const larger = new Float32Array(data.length * 2)
            larger.set(data)
            data = larger
          }
          // A blend that isn't listed gives -1 and becomes 0. The batch has to be chosen before
          // writing, because the unit written is the picture's place in it.
          const batch = batchFor(count, Math.max(0, blends.indexOf(blend)), figure.picture)
          if (figure.picture && !batch.pictures.includes(figure.picture)) batch.pictures.push(figure.picture)
          write(count, figure, matrix, opacity, figure.picture ? batch.pictures.indexOf(figure.picture) : -1)
          batch.count += 1
          count += 1
        })
      }
      const rows = Math.ceil(count / figuresInRow)
      gl.activeTexture(gl.TEXTURE0 + pictureUnits + 1)
      // These are plain numbers, not colours: premultiplying would multiply the first three of
      // each four by the fourth.
      gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false)
      const [wide, numbers] = [row / 4, data.subarray(0, rows * row)]
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA32F, wide, rows, 0, gl.RGBA, gl.FLOAT, numbers)
      gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true)
    },
    draw({ panX, panY, zoom, width, height, density }: View): void {
      const [wide, high] = [Math.max(1, Math.round(width * density)), Math.max(1, Math.round(height * density))]
      // Setting the size of a canvas reallocates and empties it even when nothing changes, so it
      // is set only when it differs. A width of 801 at density 1.25 gives 1001 pixels.
      if (canvas.width !== wide || canvas.height !== high) Object.assign(canvas, { width: wide, height: high })
      gl.viewport(0, 0, wide, high)
      gl.clearColor(...ground)
      gl.clear(gl.COLOR_BUFFER_BIT)
      for (const one of Object.values(programs)) {
        gl.useProgram(one.program)
        gl.uniform4f(one.view, panX, panY, zoom, density)
        gl.uniform2f(one.size, wide, high)
      }
      for (const { from, count, pictures, blend } of batches) {
        if (blend) {
          gl.activeTexture(gl.TEXTURE0 + pictureUnits)
          gl.bindTexture(gl.TEXTURE_2D, below)
          // Copies all that was painted so far, so that the shader can mix with it. The format is
          // RGB because the canvas was made without alpha.
          gl.copyTexImage2D(gl.TEXTURE_2D, 0, gl.RGB, 0, 0, wide, high, 0)
          // The default filter wants mipmaps, and without them the copy would read as black.
          gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.NEAREST)
        }
        const one = programs[blend ? 'mixed' : pictures.length > 0 ? 'pictures' : 'shapes']
        gl.useProgram(one.program)
        gl.uniform1i(one.blend, blend)
        for (const [unit, picture] of pictures.entries()) {
          gl.activeTexture(gl.TEXTURE0 + unit)
          gl.bindTexture(gl.TEXTURE_2D, picture)
        }
        gl.uniform1i(one.first, from)
        // Six corners make two triangles per figure, so a batch of 3 draws 18.
        gl.drawArrays(gl.TRIANGLES, 0, 6 * count)
      }
    },
    /** One that `shrinks` is seen smaller than it is. */
    createPicture(drawing: HTMLCanvasElement | HTMLImageElement, shrinks = false): WebGLTexture {
      const picture = gl.createTexture()
      // Borrows unit 0, which `draw` binds anew for batches with pictures.
      gl.activeTexture(gl.TEXTURE0)
      gl.bindTexture(gl.TEXTURE_2D, picture)
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, drawing)
      for (const side of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, side, gl.CLAMP_TO_EDGE)
      for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER])
        gl.texParameteri(gl.TEXTURE_2D, filter, gl.LINEAR)
      if (shrinks) {
        gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR_MIPMAP_LINEAR)
        gl.generateMipmap(gl.TEXTURE_2D)
      }
      return picture
    },
    deletePicture: (picture: WebGLTexture) => gl.deleteTexture(picture),
    // Pictures from `createPicture` aren't deleted here; they are the caller's to give back with
    // `deletePicture`.
    destroy() {
      for (const one of [below, figures]) gl.deleteTexture(one)
      for (const { program } of Object.values(programs)) gl.deleteProgram(program)
    },
  }
}

export type Painter = ReturnType<typeof createPainter>
