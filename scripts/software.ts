/**
 * Lists the outside software in the app, with its purpose and licence, for the privacy policy.
 * Put a new package under its purpose here and run `npm run software`.
 */
import { readFileSync, writeFileSync } from 'node:fs'

const PURPOSES: { en: string; zh_cn: string; zh_tw: string; packages: string[] }[] = [
  {
    en: 'Screens and controls',
    zh_cn: '界面与交互',
    zh_tw: '介面與互動',
    packages: [
      'react',
      'react-dom',
      'react-native',
      'react-native-web',
      'expo',
      '@react-navigation/bottom-tabs',
      '@react-navigation/native',
      '@react-navigation/native-stack',
      '@shopify/flash-list',
      'expo-asset',
      'expo-blur',
      'expo-font',
      'expo-glass-effect',
      'expo-haptics',
      'expo-splash-screen',
      'expo-status-bar',
      'expo-system-ui',
      'jotai',
      'react-native-gesture-handler',
      'react-native-keyboard-controller',
      'react-native-reanimated',
      'react-native-safe-area-context',
      'react-native-screens',
      'react-native-svg',
      'react-native-worklets',
    ],
  },
  {
    en: 'Storage on the device',
    zh_cn: '本机存储',
    zh_tw: '本機儲存',
    packages: ['expo-sqlite', 'expo-file-system', 'kysely', 'react-native-zip-archive'],
  },
  {
    en: 'Protecting passwords and keys',
    zh_cn: '保护密码与密钥',
    zh_tw: '保護密碼與金鑰',
    packages: ['expo-secure-store', 'expo-crypto', '@noble/hashes'],
  },
  {
    en: 'Choosing and showing pictures',
    zh_cn: '选择与显示图片',
    zh_tw: '選擇與顯示圖片',
    packages: [
      'expo-image',
      'expo-image-manipulator',
      'expo-image-picker',
      'expo-network',
      'fflate',
    ],
  },
  {
    en: 'Scanning codes with the camera',
    zh_cn: '用相机扫码',
    zh_tw: '用相機掃碼',
    packages: ['expo-camera', 'zxing-wasm'],
  },
  {
    en: 'Writing notes',
    zh_cn: '书写笔记',
    zh_tw: '書寫筆記',
    packages: ['@tiptap/core', '@tiptap/pm', '@tiptap/starter-kit'],
  },
  {
    en: 'Web pages, links and the clipboard',
    zh_cn: '网页、链接与剪贴板',
    zh_tw: '網頁、連結與剪貼簿',
    packages: ['react-native-webview', 'expo-linking', 'expo-clipboard'],
  },
  {
    en: 'Language, dates and app version',
    zh_cn: '语言、日期与应用版本',
    zh_tw: '語言、日期與應用程式版本',
    packages: [
      'dayjs',
      'i18next',
      'react-i18next',
      'expo-localization',
      'expo-application',
      'expo-constants',
    ],
  },
  {
    en: 'Reading the pages of catalogues',
    zh_cn: '读取书影目录网页',
    zh_tw: '讀取書影目錄網頁',
    packages: ['cheerio', 'htmlparser2'],
  },
  {
    en: 'Provinces, cities and counties',
    zh_cn: '省市区县名称',
    zh_tw: '省市區縣名稱',
    packages: ['@vant/area-data'],
  },
  {
    en: 'Widgets on the home screen',
    zh_cn: '主屏幕小组件',
    zh_tw: '主畫面小工具',
    packages: ['react-native-android-widget', 'expo-widgets', '@expo/ui'],
  },
  {
    en: 'Choosing a file to import',
    zh_cn: '选择要导入的文件',
    zh_tw: '選擇要匯入的檔案',
    packages: ['expo-document-picker'],
  },
  {
    en: 'Handing over exported files',
    zh_cn: '交付导出的文件',
    zh_tw: '交付匯出的檔案',
    packages: ['expo-sharing', 'expo-print'],
  },
  {
    en: 'Making pictures of the record and saving them',
    zh_cn: '把记录制成图片并保存',
    zh_tw: '把記錄製成圖片並儲存',
    packages: ['react-native-view-shot', 'expo-media-library'],
  },
  {
    en: 'Playing videos with subtitles',
    zh_cn: '播放视频与字幕',
    zh_tw: '播放影片與字幕',
    packages: ['expo-video', 'media-captions'],
  },
  {
    en: 'Keeping the screen on',
    zh_cn: '保持屏幕常亮',
    zh_tw: '保持螢幕常亮',
    packages: ['expo-keep-awake'],
  },
  {
    en: 'Sign in with Apple',
    zh_cn: 'Apple 登录',
    zh_tw: 'Apple 登入',
    packages: ['expo-apple-authentication'],
  },
]

const readJson = (path: string) =>
  JSON.parse(readFileSync(new URL(`../${path}`, import.meta.url), 'utf8'))

const shipped = new Set(Object.keys(readJson('package.json').dependencies))
const placed = new Set(PURPOSES.flatMap(({ packages }) => packages))
const missing = [...shipped].filter((name) => !placed.has(name))
if (missing.length > 0)
  throw new Error(`say in scripts/software.ts what for: ${missing.join(', ')}`)

const list = PURPOSES.map(({ packages, ...purpose }) => ({
  purpose,
  packages: packages
    .filter((name) => shipped.has(name))
    .map((name) => ({
      name,
      licence: String(readJson(`node_modules/${name}/package.json`).license),
    })),
})).filter(({ packages }) => packages.length > 0)

const target = new URL('../src/kit/policy/software.json', import.meta.url)
writeFileSync(target, `${JSON.stringify(list, null, 2)}\n`)
console.log(`${shipped.size} packages`)
