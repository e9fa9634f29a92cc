/** Tests have no picture engine, so none of their pictures has been shown. */
export const localPicture = async (
  _uri: string,
  _headers: Record<string, string> | undefined,
  _relay: string,
): Promise<string | null> => null

export const readLeftEdge = async (
  _picture: string,
  _edgeOf: (width: number, height: number) => number,
  _width: number,
  _height: number,
): Promise<ArrayLike<number> | null> => null
