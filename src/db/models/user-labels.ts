import type { LabelOptions, UserLabel } from '@/types/record'
import { readMembers, readOptions } from '../entries'
import { RecordModel } from './record'

/** A label, label group, list, channel or collected ranking; its options tell which. */
export class UserLabels extends RecordModel<'user_labels'> {
  readonly table = 'user_labels'

  get content(): string {
    return this.row.content
  }
  get label(): string {
    return this.row.label
  }
  get options(): LabelOptions {
    return readOptions(this.row.options)
  }
  get items(): UserLabel['items'] {
    return readMembers(this.row.items)
  }

  toPureData(): UserLabel {
    return {
      id: this.id,
      owner: this.owner,
      label: this.label,
      content: this.content,
      options: this.options,
      items: this.items,
    }
  }

  /** Members that are not given, or empty, stay as they are; options are replaced as a whole. */
  updateInfo({
    content,
    label,
    options,
    items,
  }: Partial<Pick<UserLabel, 'content' | 'label' | 'options' | 'items'>>): Promise<void> {
    return this.update({
      content: content || undefined,
      label: label || undefined,
      options: options || undefined,
      items: items || undefined,
    })
  }
}
