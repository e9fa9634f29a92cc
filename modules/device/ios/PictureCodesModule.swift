import ExpoModulesCore
import Vision

/** The system takes a UPC-A for the EAN-13 with a zero before it. */
private let kinds: [VNBarcodeSymbology: String] = [
  .qr: "qr",
  .ean13: "ean13",
  .ean8: "ean8",
  .upce: "upc_e"
]

/** Finds codes in pictures. */
public class PictureCodesModule: Module {
  public func definition() -> ModuleDefinition {
    Name("PictureCodes")

    AsyncFunction("read") { (address: URL) -> [[String: String]] in
      let request = VNDetectBarcodesRequest()
      request.symbologies = Array(kinds.keys)
      try VNImageRequestHandler(url: address).perform([request])
      return (request.results ?? []).compactMap { code -> [String: String]? in
        // Some hold bytes that are no text.
        guard let text = code.payloadStringValue, let format = kinds[code.symbology] else {
          return nil
        }
        return ["text": text, "format": format]
      }
    }.runOnQueue(DispatchQueue.global(qos: .userInitiated))
  }
}
