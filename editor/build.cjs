// @ts-check
/** Makes the note editor's page, a file of the app, of the sources beside it. */
const { createHash } = require('node:crypto')
const { existsSync, readFileSync, renameSync, writeFileSync } = require('node:fs')
const { join } = require('node:path')
const { buildSync, context } = require('esbuild')

const PAGE = join(__dirname, 'single.html')

/** @satisfies {import('esbuild').BuildOptions} */
const OPTIONS = {
  entryPoints: [join(__dirname, 'main.ts'), join(__dirname, 'page.css')],
  // Names the outputs; nothing is written there.
  outdir: __dirname,
  write: false,
  bundle: true,
  minify: true,
  format: 'iife',
  // Android 8 came with it; what is no matter of syntax is in `old-web-views.ts`.
  target: 'chrome58',
  charset: 'utf8',
  legalComments: 'none',
  logLevel: 'error',
}

/** Only this script runs in the page, and nothing but pictures is loaded. */
const policyFor = (/** @type {string} */ script) =>
  [
    "default-src 'none'",
    `script-src 'sha256-${createHash('sha256').update(script).digest('base64')}'`,
    "style-src 'unsafe-inline'",
    'img-src http: https: data:',
    "base-uri 'none'",
    "form-action 'none'",
  ].join('; ')

const pageWith = (/** @type {string} */ script, /** @type {string} */ styles) => `<!doctype html>
<html>
<head>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${policyFor(script)}">
<meta name="referrer" content="no-referrer">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Note</title>
<style>${styles}</style>
</head>
<body><script>${script}</script></body>
</html>
`

/** @param {{ path: string, text: string }[]} outputs */
function writePage(outputs) {
  const textOf = (/** @type {string} */ end) =>
    outputs.find(({ path }) => path.endsWith(end))?.text.trim() ?? ''
  // A page ends its script at the first such tag, also within a text of it.
  const page = pageWith(textOf('.js').replaceAll('</script', '<\\/script'), textOf('.css'))
  if (existsSync(PAGE) && readFileSync(PAGE, 'utf8') === page) return
  // Another build may be reading it.
  const fresh = `${PAGE}.${process.pid}`
  writeFileSync(fresh, page)
  renameSync(fresh, PAGE)
}

exports.buildPage = () => writePage(buildSync(OPTIONS).outputFiles)

/** Makes the page anew whenever one of its sources changes, until the process ends. */
exports.watchPage = async () => {
  const plugin = {
    name: 'page',
    setup: (/** @type {import('esbuild').PluginBuild} */ { onEnd }) =>
      onEnd(({ errors, outputFiles }) => {
        if (errors.length === 0) writePage(outputFiles ?? [])
      }),
  }
  await (await context({ ...OPTIONS, plugins: [plugin] })).watch()
}
