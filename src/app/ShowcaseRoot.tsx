import { registerRootComponent } from 'expo'
import { ShowcaseScreen } from '@/app/showcase/ShowcaseScreen'
import { i18n, preloadTexts } from '@/i18n/i18n'
import en from '@/i18n/showcase/en.json'
import zh_cn from '@/i18n/showcase/zh_cn.json'
import zh_tw from '@/i18n/showcase/zh_tw.json'
import { RootScreen } from './RootScreen'

const ShowcaseRoot = () => <RootScreen shell={<ShowcaseScreen />} />

export async function startShowcase(): Promise<void> {
  // A language that has any text counts as loaded, so the app's own come first.
  await preloadTexts()
  for (const [language, table] of Object.entries({ en, zh_cn, zh_tw })) {
    i18n.addResources(language, 'translation', table)
  }
  registerRootComponent(ShowcaseRoot)
}
