package app.nomra.device

import android.content.Context
import android.graphics.Bitmap
import android.graphics.BitmapFactory
import android.net.Uri
import com.google.mlkit.vision.barcode.BarcodeScannerOptions
import com.google.mlkit.vision.barcode.BarcodeScanning
import com.google.mlkit.vision.barcode.common.Barcode
import com.google.mlkit.vision.common.InputImage
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

private val OPTIONS = BarcodeScannerOptions.Builder()
  .setBarcodeFormats(
    Barcode.FORMAT_QR_CODE,
    Barcode.FORMAT_EAN_13,
    Barcode.FORMAT_EAN_8,
    Barcode.FORMAT_UPC_A,
    Barcode.FORMAT_UPC_E
  )
  .build()

/** Photos have many more pixels than their codes need. */
private const val ENOUGH_PIXELS = 2400

/**
 * Finds codes in pictures. The reader is a part of the app, but expo-camera lets it see pictures only on
 * phones with the Play Store.
 */
class PictureCodesModule : Module() {
  override fun definition() = ModuleDefinition {
    Name("PictureCodes")

    AsyncFunction("read") { address: String, promise: Promise ->
      val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
      val picture = load(context, Uri.parse(address))
      val reader = BarcodeScanning.getClient(OPTIONS)
      reader.process(InputImage.fromBitmap(picture, 0))
        .addOnSuccessListener { codes -> promise.resolve(codes.mapNotNull(::describe)) }
        .addOnFailureListener { error -> promise.reject("ERR_PICTURE_CODES", error.message, error) }
        .addOnCompleteListener { reader.close() }
    }
  }

  private fun load(context: Context, address: Uri): Bitmap {
    val options = BitmapFactory.Options()
    fun decode() = context.contentResolver.openInputStream(address).use {
      BitmapFactory.decodeStream(it, null, options)
    }
    options.inJustDecodeBounds = true
    decode()
    options.inJustDecodeBounds = false
    options.inSampleSize = maxOf(options.outWidth, options.outHeight) / ENOUGH_PIXELS
    return decode() ?: throw IllegalArgumentException("The file is no picture that the phone can read")
  }

  /** Null for a code whose bytes are no text. */
  private fun describe(code: Barcode): Map<String, String>? {
    val text = code.rawValue ?: return null
    val format = when (code.format) {
      Barcode.FORMAT_QR_CODE -> "qr"
      Barcode.FORMAT_EAN_13 -> "ean13"
      Barcode.FORMAT_EAN_8 -> "ean8"
      Barcode.FORMAT_UPC_A -> "upc_a"
      else -> "upc_e"
    }
    return mapOf("text" to text, "format" to format)
  }
}
