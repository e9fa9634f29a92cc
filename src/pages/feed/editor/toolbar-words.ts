import type { Words } from '@/i18n/own-words'

const words = (en: string, zh_cn: string, zh_tw: string): Words => ({ en, zh_cn, zh_tw })

/** What screen readers call the buttons of the toolbar. */
export const TOOLS = {
  undo: words('Undo', '撤销', '復原'),
  redo: words('Redo', '重做', '重做'),
  text: words('Text style', '文字样式', '文字樣式'),
  paragraph: words('Paragraph style', '段落样式', '段落樣式'),
  quote: words('Quote', '引用', '引用'),
  image: words('Insert pictures', '插入图片', '插入圖片'),
  ocr: words('Text from a photo', '识别图片文字', '辨識圖片文字'),
  keyboard: words('Close the keyboard', '收起键盘', '收起鍵盤'),
  heading1: words('Heading 1', '一级标题', '一級標題'),
  heading2: words('Heading 2', '二级标题', '二級標題'),
  heading3: words('Heading 3', '三级标题', '三級標題'),
  heading4: words('Heading 4', '四级标题', '四級標題'),
  bold: words('Bold', '加粗', '粗體'),
  italic: words('Italic', '斜体', '斜體'),
  underline: words('Underline', '下划线', '底線'),
  left: words('Align left', '左对齐', '靠左對齊'),
  center: words('Centre', '居中', '置中'),
  right: words('Align right', '右对齐', '靠右對齊'),
  justify: words('Justify', '两端对齐', '左右對齊'),
  bulletList: words('Bulleted list', '无序列表', '項目符號清單'),
  orderedList: words('Numbered list', '有序列表', '編號清單'),
  outdent: words('Less indent', '减少缩进', '減少縮排'),
  indent: words('More indent', '增加缩进', '增加縮排'),
  close: words('Close', '关闭', '關閉'),
}
