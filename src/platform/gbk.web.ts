export const decodeGbk = (bytes: Uint8Array): string => new TextDecoder('gbk').decode(bytes)
