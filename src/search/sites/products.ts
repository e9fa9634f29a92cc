import { expectEntries, expectFields, expectText } from '@/utils/json'
import { textOf } from '@/utils/text'
import { idOf } from './site'

/** What a shop lists under `data`, with the terms searched for highlighted in its titles. */
export const readProducts = (answer: unknown) =>
  expectEntries(expectFields(expectFields(answer).data).list)
    .map(({ product }) => expectFields(product))
    .map((product) => ({
      id: idOf(product.id),
      title: expectText(product.title ?? '').replace(/<\/?em>/g, ''),
      subtitle: textOf(product.subtitle),
      image: textOf(product.cover),
      author: [textOf(product.author_name)],
      pubdate: '',
    }))
    .filter(({ id, title }) => id && title)
