/** The pictures of a skeletal animation in the DragonBones format. They are all stored in one image file. */
import { BaseObject, TextureAtlasData, TextureData } from '@cocos/dragonbones-js'
import { Rectangle, Texture } from 'pixi.js'

/** The picture of a slot. */
export class SlotPicture extends TextureData {
  /** The runtime identifies a class by this text when it reuses objects. Each class needs a different text. */
  static override toString = () => '[class SlotPicture]'
  texture = Texture.EMPTY
}

/** The texture atlas: a list of pictures and their positions in the image. */
export class PictureAtlas extends TextureAtlasData {
  static override toString = () => '[class PictureAtlas]'

  /** The runtime calls this method for each picture in the list. */
  createTexture() {
    return BaseObject.borrowObject(SlotPicture)
  }

  /** Gives each picture its part of the image. */
  setImage({ source }: Texture) {
    for (const picture of Object.values(this.textures) as SlotPicture[]) {
      const { x, y, width, height } = picture.region
      picture.texture = new Texture({ source, frame: new Rectangle(x, y, width, height) })
    }
  }
}
