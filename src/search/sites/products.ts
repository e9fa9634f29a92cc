import { textOf } from '@/utils/text'
import { entriesOf, expectText, fieldsOf, idOf } from './site'

/** What a shop lists under `data`, with the terms searched for highlighted in its titles. */
export const readProducts = (answer: unknown) =>
  entriesOf(fieldsOf(fieldsOf(answer).data).list)
    .map(({ product }) => fieldsOf(product))
    .map((product) => ({
      id: idOf(product.id),
      title: expectText(product.title ?? '').replace(/<\/?em>/g, ''),
      subtitle: textOf(product.subtitle),
      image: textOf(product.cover),
      author: [textOf(product.author_name)],
      pubdate: '',
    }))
    .filter(({ id, title }) => id && title)
